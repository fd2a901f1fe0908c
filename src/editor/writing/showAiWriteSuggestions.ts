import type { SlateEditor } from 'platejs'
import { event } from '../../transport/event.ts'

/** Opens the AI writing panel beside the selected text. What it writes goes behind that. */
export function showAiWriteSuggestions(editor: SlateEditor) {
  // Wait for the event's default action, which changes the selection.
  setTimeout(() => {
    const selection = window.getSelection()
    if (!selection?.rangeCount) return
    event.emit('aiwrite:update', { rect: selection.getRangeAt(0).getBoundingClientRect() })
    // A line may be selected up to the start of the next one.
    if (editor.selection) editor.tf.select(editor.api.unhangRange(editor.selection))
    editor.tf.collapse({ edge: 'end' })
  })
}
