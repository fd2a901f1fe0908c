import type { SlateEditor } from 'platejs'

/** Reads the DOM selection into the editor, which otherwise follows it with a delay of up to 100 ms. */
export function syncSelection(editor: SlateEditor) {
  const selection = window.getSelection()
  if (!selection?.rangeCount || !editor.api.isFocused()) return
  const range = editor.api.toSlateRange(selection, { exactMatch: false, suppressThrow: true })
  if (range) editor.tf.select(range)
}
