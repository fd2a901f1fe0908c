import { stripInlineMarkdown } from '../../markdown/text/stripInlineMarkdown.ts'

/** The own title of a note, else its first line. */
export const noteTitle = (title: string | null | undefined, content = ''): string =>
  title?.trim() || firstTextLine(content)

/** The first line with text. Lines that start with a hashtag are skipped. */
function firstTextLine(content: string): string {
  for (const [source] of content.matchAll(/[^\r\n]+/g)) {
    const line = source.trim()
    if (!line || /^#[^\s#]/.test(line)) continue
    const text = stripInlineMarkdown(line.replace(/^#{1,6}\s+/, '').replace(/^>\s*/, ''))
    if (text) return text
  }
  return ''
}
