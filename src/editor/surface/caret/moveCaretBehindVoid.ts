import { type Path, PathApi, type SlateEditor } from 'platejs'
import { indentAt } from '../../document/enclosingToggles.ts'
import { addedLine } from '../../document/trailingLine.ts'

/**
 * Moves the caret from a selected void element to the text behind it, or from a void block, such as a picture, into a
 * paragraph behind it. Text that is typed or pasted into a void element would be lost.
 */
export function moveCaretBehindVoid(editor: SlateEditor) {
  if (!editor.api.isCollapsed()) return
  const [block, path] = editor.api.void() ?? []
  if (!block || !path) return
  if (editor.api.isInline(block)) {
    const point = editor.api.after(path)
    if (point) editor.tf.select(point)
    return
  }
  moveCaretBehind(editor, path)
}

/** Moves the caret into an empty paragraph behind a block, which is inserted if there is none. */
export function moveCaretBehind(editor: SlateEditor, path: Path) {
  if (!emptyParagraphAfter(editor, path)) {
    editor.tf.insertNodes({ ...addedLine(), ...indentAt(editor, path) }, { at: PathApi.next(path) })
  }
  editor.tf.select(PathApi.next(path))
}

/** The path of the empty paragraph right after a block, if there is one. */
export function emptyParagraphAfter(editor: SlateEditor, path: Path): Path | undefined {
  const next = PathApi.next(path)
  const [node] = editor.api.node(next) ?? []
  return node?.type === 'p' && editor.api.isEmpty(next) ? next : undefined
}
