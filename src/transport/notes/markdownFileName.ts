export const markdownFileName = (...note: Parameters<typeof noteDisplayTitle>) =>
  `${noteDisplayTitle(...note)}.md`

const blockMark = /^ {0,3}(?:#{1,6}|>|[-+*]|\d+\.)\s+/
const picture = /!\[([^[\]]*)\]\((?:[^()]|\([^()]*\))*\)/g
const link = /\[([^[\]]*)\]\((?:[^()]|\([^()]*\))*\)/g

const plainLine = (line: string) =>
  line
    .replace(blockMark, '')
    .replace(picture, '$1')
    .replace(link, '$1')
    .replace(/[*_~`]/g, '')
    .trim()

/** What to call a note: by its title, else by the first line with something to read. */
export function noteDisplayTitle(
  { title, content }: { title?: string | null; content?: string | null },
  fallback = 'Untitled',
): string {
  const given = title?.trim()
  if (given) return given.replace(/\.md$/i, '')
  for (const line of (content ?? '').split('\n')) {
    const text = plainLine(line)
    if (text) return text
  }
  return fallback
}
