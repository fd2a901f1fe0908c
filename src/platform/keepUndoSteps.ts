/**
 * Lets undo take back all that was typed in a textarea, and not a single letter. React also writes each letter into the
 * field's default text, after which Chromium begins another step. Before the first letter, that text is what people see.
 */
export function keepUndoSteps() {
  const ignoreDefaultText = ({ target }: Event) => {
    if (!(target instanceof HTMLTextAreaElement)) return
    Object.defineProperty(target, 'defaultValue', { value: '', writable: true, configurable: true })
  }
  document.addEventListener('input', ignoreDefaultText, { capture: true })
}
