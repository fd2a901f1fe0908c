import { type Path, PathApi, type SlateEditor } from 'platejs'

/** The empty paragraph right behind a block, if there is one. */
export function emptyLineBehind(editor: SlateEditor, path: Path): Path | undefined {
  const next = PathApi.next(path)
  const [behind] = editor.api.node(next) ?? []
  return behind?.type === 'p' && editor.api.isEmpty(next) ? next : undefined
}

/**
 * Gives what is typed or pasted while a picture, a formula or a line is selected a place behind it. Inside there is no
 * room for text: it would vanish.
 */
export function leaveVoidBlock(editor: SlateEditor) {
  if (!editor.api.isCollapsed()) return
  const [block, path] = editor.api.void() ?? []
  if (!block || !path || editor.api.isInline(block)) return
  if (!emptyLineBehind(editor, path)) {
    editor.tf.insertNodes(editor.api.create.block(), { at: PathApi.next(path) })
  }
  editor.tf.select(PathApi.next(path))
}
