interface ExportedText {
  title: string | null
  content: string
}

export const exportNoteMarkdown = ({ title, content }: ExportedText): string =>
  title ? `# ${title}\n\n${content}` : content

/** A name that every file system takes. */
export function cleanExportName(text: string): string {
  const name = text
    // A Mac writes accents as signs of their own, which others take for another name.
    .normalize()
    .replace(/[\\/:*?"<>|\n\r\t]+/g, ' ')
    .replace(/\s+/g, ' ')
    .trim()
    .slice(0, 80)
    // Half an emoji cannot be written.
    .replace(/\p{Surrogate}/gu, '')
  return name || 'note'
}

/**
 * Numbers a name until nothing else has it. Many systems take "Plan" and "plan" for the same. `used` holds what was given
 * out, with the number to try next.
 */
export function freeName(base: string, ending: string, used: Map<string, number>): string {
  const nameOf = (number: number) => (number === 0 ? base : `${base} (${number})`) + ending
  const key = nameOf(0).toLowerCase()
  let number = used.get(key) ?? 0
  while (number > 0 && used.has(nameOf(number).toLowerCase())) number += 1
  const name = nameOf(number)
  used.set(key, number + 1)
  if (number > 0) used.set(name.toLowerCase(), 1)
  return name
}

export function exportFileName({ title, content }: ExportedText, used: Map<string, number>): string {
  const firstLine = content.split('\n').find((line) => line.trim() !== '')
  return freeName(cleanExportName(title || firstLine || 'note'), '.md', used)
}
