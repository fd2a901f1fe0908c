import { event } from '../../transport/event.ts'

/** Opens the panel in which the AI writes, beside the selected text. */
export function showAiWriteSuggestions() {
  // A key or a press changes the selection only after its event.
  setTimeout(() => {
    const selection = window.getSelection()
    if (!selection?.rangeCount) return
    event.emit('aiwrite:update', { rect: selection.getRangeAt(0).getBoundingClientRect() })
  })
}
