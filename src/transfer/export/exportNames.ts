import { firstLine } from '../../contracts/notes/noteTitle.ts'

interface ExportedText {
  title: string | null
  content: string
}

export const exportNoteMarkdown = ({ title, content }: ExportedText): string =>
  title ? `# ${title}\n\n${content}` : content

/** Windows keeps these for devices, and leaves such files out when it unpacks an archive. */
const deviceName = /^(?=(?:con|prn|aux|nul|com\d|lpt\d)(?:\.|$))/i

/** A name that is valid on every file system. */
export function cleanExportName(text: string): string {
  const name = text
    // macOS decomposes accents; other systems would treat the name as a different one.
    .normalize()
    .replace(/[\\/:*?"<>|\p{Cc}]+/gu, ' ')
    .replace(/\s+/g, ' ')
    // Hidden files are left behind when people pack an archive again.
    .replace(/^[. ]+/, '')
    .replace(deviceName, '_')
    .slice(0, 80)
    // Lone surrogates can't be encoded.
    .replace(/\p{Surrogate}/gu, '')
    // Windows drops these from names without an ending.
    .replace(/[. ]+$/, '')
  return name || 'note'
}

/**
 * Makes a name unique by a number, ignoring case as many file systems do: in capitals, since "ß" and "SS" are the same to some.
 * `used` maps names to the next number.
 */
export function freeName(base: string, ending: string, used: Map<string, number>): string {
  const nameOf = (number: number) => (number === 0 ? base : `${base} (${number})`) + ending
  const key = nameOf(0).toUpperCase()
  let number = used.get(key) ?? 0
  while (number > 0 && used.has(nameOf(number).toUpperCase())) number += 1
  const name = nameOf(number)
  used.set(key, number + 1)
  if (number > 0) used.set(name.toUpperCase(), 1)
  return name
}

export const exportFileName = ({ title, content }: ExportedText, used: Map<string, number>): string =>
  freeName(cleanExportName(title || firstLine(content)), '.md', used)
