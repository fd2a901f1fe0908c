import { withoutHiddenText } from '../../contracts/notes/hiddenText.ts'
import { inlineMarks } from '../../contracts/notes/inlineMarks.ts'

/** A note's title, else its first line with text. */
export function noteDisplayTitle(
  { title, content }: { title?: string | null; content?: string | null },
  fallback = 'Untitled',
): string {
  const given = title?.trim()
  if (given) return given.replace(/\.md$/i, '')
  for (const line of withoutHiddenText(content ?? '').split('\n')) {
    const text = plainLine(line)
    if (text) return text
  }
  return fallback
}

export const markdownFileName = (...note: Parameters<typeof noteDisplayTitle>) =>
  `${noteDisplayTitle(...note)}.md`

/** The first or last line of a block of code or math. */
const fence = /^\s*(?:```[^`]*|\$\$)\s*$/
const blockMark = /^ {0,3}(?:#{1,6}|>|[-+*]|\d+\.)\s+/
const image = /!\[([^[\]]*)\]\((?:[^()]|\([^()]*\))*\)/g
/** One with a width, as the editor writes it. */
const sizedImage = /<img\b(?:[^>]*?\balt="([^"]*)")?[^>]*>/g
const link = /\[([^[\]]*)\]\((?:[^()]|\([^()]*\))*\)/g

const plainLine = (line: string) =>
  line
    .replace(fence, '')
    .replace(blockMark, '')
    .replace(image, '$1')
    .replace(sizedImage, '$1')
    .replace(link, '$1')
    .replace(inlineMarks, '$1')
    .trim()
