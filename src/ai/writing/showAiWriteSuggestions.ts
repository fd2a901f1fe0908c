import { event } from '../../transport/event.ts'

/** Opens the AI writing panel beside the selected text. */
export function showAiWriteSuggestions() {
  // Wait for the event's default action, which changes the selection.
  setTimeout(() => {
    const selection = window.getSelection()
    if (!selection?.rangeCount) return
    event.emit('aiwrite:update', { rect: selection.getRangeAt(0).getBoundingClientRect() })
  })
}
