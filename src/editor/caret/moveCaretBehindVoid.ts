import { type Path, PathApi, type SlateEditor } from 'platejs'

/**
 * Moves the caret from a selected void block, such as a picture or a formula, into a paragraph behind it. Text that is
 * typed or pasted into a void block would be lost.
 */
export function moveCaretBehindVoid(editor: SlateEditor) {
  if (!editor.api.isCollapsed()) return
  const [block, path] = editor.api.void() ?? []
  if (!block || !path || editor.api.isInline(block)) return
  if (!emptyParagraphAfter(editor, path)) {
    editor.tf.insertNodes(editor.api.create.block(), { at: PathApi.next(path) })
  }
  editor.tf.select(PathApi.next(path))
}

/** The path of the empty paragraph right after a block, if there is one. */
export function emptyParagraphAfter(editor: SlateEditor, path: Path): Path | undefined {
  const next = PathApi.next(path)
  const [node] = editor.api.node(next) ?? []
  return node?.type === 'p' && editor.api.isEmpty(next) ? next : undefined
}
