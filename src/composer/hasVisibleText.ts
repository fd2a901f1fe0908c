/** Whether a note is not empty. Editors leave zero-width characters in empty text. */
export const hasVisibleText = (text?: string | null): boolean =>
  (text ?? '').replace(/[\u200B-\u200D\u2060\uFEFF]/g, '').trim() !== ''
