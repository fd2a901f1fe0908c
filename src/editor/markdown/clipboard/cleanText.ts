import { replaceOutsideCode } from '../../../feed/markdownText/outsideCode.ts'

export const collapseSpaces = (text: string): string => text.replace(/\s+/g, ' ').trim()

const noBreakSpace = /&(?:nbsp|#160|#x0*a0);|\u00A0/gi
/** Blanks at the edges of lines, but not those that say how deep an item of a list stands in. */
const edgeBlanks = /[ \t]+(?=\n)|(?<=\n)[ \t]+(?!(?:[-*+]|\d{1,9}[.)]) |[ \t])/g

/** Leaves one blank line at most between the blocks of a text. What stands in its code stays as it is. */
export function normalizeBlankLines(text: string): string {
  const plain = replaceOutsideCode(text, noBreakSpace, ' ')
  return replaceOutsideCode(replaceOutsideCode(plain, edgeBlanks, ''), /\n{3,}/g, '\n\n').trim()
}

const sign =
  /[\\`*~$]|(?<![\p{L}\p{N}])_|_(?![\p{L}\p{N}])|<(?=[a-z/!?])|&(?=#?\w+;)|\[(?=[^\]]*\][([:])|(?<=^\s*)(?:#(?=#{0,5}\s)|[-+](?=\s|--)|>|=(?==)|\[(?=[ x]\]))/giu
const listNumber = /^(\s*\d{1,9})([.)])(?=\s)/

/** Keeps what a page says from being read as Markdown: an article on `<br>` or `*args` would lose them. */
export const escapeText = (text: string): string =>
  text
    .replace(/\s*\n\s*/g, ' ')
    .replace(sign, '\\$&')
    .replace(listNumber, '$1\\$2')
