/**
 * Lets undo take back all that was typed in a textarea, and not a single letter. React also writes each letter into the
 * field's default text, after which Chromium begins another step.
 */
export function keepUndoSteps() {
  document.addEventListener('focusin', ({ target }) => {
    if (!(target instanceof HTMLTextAreaElement)) return
    Object.defineProperty(target, 'defaultValue', {
      value: target.defaultValue,
      writable: true,
      configurable: true,
    })
  })
}
