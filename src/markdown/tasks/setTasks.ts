export const lineBreak = /(\r\n|\n|\r)/
/** Matches the checkbox of a task when applied to its line: nothing that may precede it contains such brackets. */
export const checkbox = /\[(?:[ \txX\u00A0]|&(?:nbsp|#160|#x0*a0);)\]/i

/**
 * Checks or unchecks tasks by their line numbers. Their texts are ambiguous: "buy" is also the beginning of "buy milk",
 * and a code block may contain what looks like a task.
 */
export function setTasks(markdown: string, lines: number[], isChecked: boolean): string {
  // Lines and line breaks alternate.
  const parts = markdown.split(lineBreak)
  for (const line of lines) {
    const index = (line - 1) * 2
    const text = parts[index]
    // HTML in a note can contain any line number.
    if (text !== undefined) parts[index] = text.replace(checkbox, isChecked ? '[x]' : '[ ]')
  }
  return parts.join('')
}
