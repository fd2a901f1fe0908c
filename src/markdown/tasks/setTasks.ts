export const lineEnd = /(\r\n|\n|\r)/
/** The first box of a line. Nothing that may stand before the box of a task has such brackets. */
export const box = /\[(?:[ \txX\u00A0]|&(?:nbsp|#160|#x0*a0);)\]/i

/**
 * Ticks or clears tasks of a note, by the numbers of their lines. Their texts don't tell them apart: "buy" is also the
 * beginning of "buy milk", and code may show a task that is none.
 */
export function setTasks(markdown: string, lines: number[], isChecked: boolean): string {
  // The ends of the lines stand between them.
  const parts = markdown.split(lineEnd)
  for (const line of lines) {
    const at = (line - 1) * 2
    const text = parts[at]
    // A note may name lines that it does not have.
    if (text !== undefined) parts[at] = text.replace(box, isChecked ? '[x]' : '[ ]')
  }
  return parts.join('')
}
