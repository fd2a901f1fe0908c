import { replaceOutsideCode } from '../../contracts/notes/outsideCode.ts'
import { escapeUnclosedHtmlTags } from './escapeUnclosedHtmlTags.ts'

const zeroWidthBeforeHash = /(?<=^|\n)[\u200B-\u200D\u2060\uFEFF]+(?=#)/g
export const noBreakSpace = /\u00A0|(?=&)(?<=(?<!\\)(?:\\\\)*)&(?:nbsp|#160|#x0*a0);/gi

/** Applied to every note before it is parsed. */
export const normalizeMarkdown = (text = ''): string =>
  replaceOutsideCode(stripZeroWidthBeforeHash(escapeUnclosedHtmlTags(text)), noBreakSpace, ' ')

/** The editor writes a zero-width character before a hashtag at the start of a line, which would break searches. */
export const stripZeroWidthBeforeHash = (text: string): string =>
  replaceOutsideCode(text, zeroWidthBeforeHash, '')

const invisibleEnd = /(?<=[^\s\\\u200B])(?<!&#x20;)(?:&#x20;|\u200B)+(?=\r?\n|$)/g

/**
 * Removes blanks and zero-width spaces at the ends of lines. Notes saved by earlier versions contain them: they would be
 * copied along, and become part of a URL.
 */
export const stripLineEnds = (text: string): string => replaceOutsideCode(text, invisibleEnd, '')
