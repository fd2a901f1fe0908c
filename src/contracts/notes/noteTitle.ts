import { withoutHiddenText } from './hiddenText.ts'
import { plainText } from './plainText.ts'
import { type ShownLine, shownLines } from './shownLines.ts'

/** Of a title that stands for its note in a sentence or is read aloud. Some notes are a single long line. */
export const longestTitle = 60

/** The words of a line. In code, only the "#" of a mind map or a comment is left out: "__init__" would be called "init". */
export const lineText = ({ text, isCode }: ShownLine, pictureLabel?: string): string =>
  isCode ? text.replace(/^\s*#+\s/, '').trim() : plainText(text, pictureLabel)

/** The own title of a note, else its first line. */
export const noteTitle = (title: string | null | undefined, content = ''): string =>
  title?.trim() || firstTextLine(content)

/** The first line with text, or of code if there is no other. Lines that start with a hashtag are skipped. */
function firstTextLine(content: string): string {
  let code = ''
  for (const line of shownLines(withoutHiddenText(content))) {
    if (/^\s*#[^\s#]/.test(line.text)) continue
    const title = lineText(line)
    if (title && !line.isCode) return title
    code ||= title
  }
  return code
}

/** The first line with words, whatever it is. */
export function firstLine(content: string, pictureLabel?: string): string {
  for (const line of shownLines(withoutHiddenText(content))) {
    const text = lineText(line, pictureLabel)
    if (text) return text
  }
  return ''
}
