/** Whether a note has anything to read. Editors keep empty places open with characters that nobody sees. */
export const hasVisibleText = (text?: string | null): boolean =>
  (text ?? '').replace(/[\u200B-\u200D\u2060\uFEFF]/g, '').trim() !== ''
