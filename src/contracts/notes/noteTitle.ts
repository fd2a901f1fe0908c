import { withoutHiddenText } from './hiddenText.ts'
import { plainText } from './plainText.ts'
import { shownLines } from './shownLines.ts'

/** Of a title that stands for its note in a sentence or is read aloud. Some notes are a single long line. */
export const longestTitle = 60

/** The own title of a note, else its first line. */
export const noteTitle = (title: string | null | undefined, content = ''): string =>
  title?.trim() || firstTextLine(content)

/** The first line with text, or of code if there is no other. Lines that start with a hashtag are skipped. */
function firstTextLine(content: string): string {
  let code = ''
  for (const { text, isCode } of shownLines(withoutHiddenText(content))) {
    if (/^\s*#[^\s#]/.test(text)) continue
    const title = plainText(text)
    if (title && !isCode) return title
    code ||= title
  }
  return code
}

/** The first line with words, whatever it is. */
export function firstLine(content: string, pictureLabel?: string): string {
  for (const { text } of shownLines(withoutHiddenText(content))) {
    const line = plainText(text, pictureLabel)
    if (line) return line
  }
  return ''
}
