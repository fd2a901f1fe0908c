/** Whether the focused text field contains text. */
export function isWriting(): boolean {
  const field = document.activeElement
  if (field instanceof HTMLInputElement || field instanceof HTMLTextAreaElement) return field.value !== ''
  const isEditor = field instanceof HTMLElement && field.isContentEditable
  // Empty editors contain an invisible character for the caret.
  return isEditor && field.textContent.replaceAll('\uFEFF', '').trim() !== ''
}
