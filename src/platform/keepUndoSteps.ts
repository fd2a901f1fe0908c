/** Lets undo take back what was typed at once, and only in the field where people are. */
export function keepUndoSteps() {
  document.addEventListener('input', ignoreDefaultText, { capture: true })
  document.addEventListener('beforeinput', skipOtherFields, { capture: true })
}

/**
 * React also writes each letter into the default text of a textarea, after which Chromium begins another step. Before the
 * first letter, that text is what people see.
 */
function ignoreDefaultText({ target }: Event) {
  if (!(target instanceof HTMLTextAreaElement)) return
  Object.defineProperty(target, 'defaultValue', { value: '', writable: true, configurable: true })
}

/** From an empty search field, Chromium goes on in the note or the question behind it, whose words would vanish unseen. */
function skipOtherFields(event: InputEvent) {
  const { target, inputType } = event
  const field = document.activeElement
  if (!inputType.startsWith('history') || !(target instanceof Node)) return
  if (!field?.matches('input, textarea, [contenteditable="true"]')) return
  if (field.contains(target) || target.contains(field)) return
  event.preventDefault()
  event.stopImmediatePropagation()
}
