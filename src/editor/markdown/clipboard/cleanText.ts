import { noBreakSpace } from '../../../markdown/text/normalizeMarkdown.ts'
import { replaceOutsideCode } from '../../../markdown/text/outsideCode.ts'

export const collapseSpaces = (text: string): string => text.replace(/\s+/g, ' ').trim()

/** Blanks at the start of a line stay: they say which item of a list it belongs to. Texts come without any. */
const endBlanks = /[ \t]+(?=\n)/g

/** Leaves one blank line at most between the blocks of a text. What stands in its code stays as it is. */
export function normalizeBlankLines(text: string): string {
  const plain = replaceOutsideCode(text, noBreakSpace, ' ')
  return replaceOutsideCode(replaceOutsideCode(plain, endBlanks, ''), /\n{3,}/g, '\n\n').trim()
}
