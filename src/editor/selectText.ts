import type { SlateEditor } from 'platejs'

/** Puts the caret before the text of a block on the page, or behind all text. */
export function selectText(editor: SlateEditor, block?: Element) {
  const element = block && editor.api.toSlateNode(block)
  const path = element && editor.api.findPath(element)
  editor.tf.select(path ? editor.api.start(path) : editor.api.end([]))
}
