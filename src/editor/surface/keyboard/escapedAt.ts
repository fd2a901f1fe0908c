import type { SlateEditor } from 'platejs'

/**
 * The caret, if Escape was the last key in the text. People who have only closed a form, or clicked elsewhere since, go on
 * writing.
 */
export const escapedAt = new WeakMap<SlateEditor, SlateEditor['selection']>()

/** Counts an Escape that has closed a menu in the text, except where Tab indents an item or leads to the next cell. */
export function countEscape(editor: SlateEditor) {
  const [block, path] = editor.api.block() ?? []
  if (path?.length === 1 && !block?.listStyleType) escapedAt.set(editor, editor.selection)
}
