import { stripInlineMarkdown } from '../../markdown/text/stripInlineMarkdown.ts'

/** The own title of a note, else its first line. */
export const noteTitle = (title: string | null | undefined, content = ''): string =>
  title?.trim() || firstTextLine(content)

/** The marks before the text of a heading, a quote or a task. */
const blockMarks = [/^#{1,6}\s+/, /^>\s*/, /^[-*+]\s+\[[ xX]\](?:\s+|$)/]

/** The first line with text. Lines that start with a hashtag are skipped. */
function firstTextLine(content: string): string {
  for (const [source] of content.matchAll(/[^\r\n]+/g)) {
    const line = source.trim()
    if (!line || /^#[^\s#]/.test(line)) continue
    const text = stripInlineMarkdown(blockMarks.reduce((rest, mark) => rest.replace(mark, ''), line))
    if (text) return text
  }
  return ''
}
