import type { SlateEditor } from 'platejs'

/** The editor hears of a new selection up to 100 ms late. Whoever selects and acts at once means the new one. */
export function catchUpSelection(editor: SlateEditor) {
  const selection = window.getSelection()
  if (!selection?.rangeCount || !editor.api.isFocused()) return
  const range = editor.api.toSlateRange(selection, { exactMatch: false, suppressThrow: true })
  if (range) editor.tf.select(range)
}
