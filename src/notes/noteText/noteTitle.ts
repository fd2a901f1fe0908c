import { stripInlineMarkdown } from '../../markdown/text/stripInlineMarkdown.ts'
import { shownLines } from './shownLines.ts'

/** The own title of a note, else its first line. */
export const noteTitle = (title: string | null | undefined, content = ''): string =>
  title?.trim() || firstTextLine(content)

/** The marks before the text of a heading, a quote or a task. */
const blockMarks = /^(?:#{1,6}\s+)?(?:>\s*)?(?:[-*+]\s+\[[ xX]\](?:\s+|$))?/

/** The first line with text, or of code if there is no other. Lines that start with a hashtag are skipped. */
function firstTextLine(content: string): string {
  let code = ''
  for (const { text, isCode } of shownLines(content)) {
    const line = text.trim()
    if (/^#[^\s#]/.test(line)) continue
    const title = stripInlineMarkdown(line.replace(blockMarks, ''))
    if (title && !isCode) return title
    code ||= title
  }
  return code
}
