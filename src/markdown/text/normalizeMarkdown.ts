import { escapeUnclosedHtmlTags } from './escapeUnclosedHtmlTags.ts'
import { replaceOutsideCode } from './outsideCode.ts'

const zeroWidthBeforeHash = /(?<=^|\n)[\u200B-\u200D\u2060\uFEFF]+(?=#)/g
export const noBreakSpace = /\u00A0|(?<=(?<!\\)(?:\\\\)*)&(?:nbsp|#160|#x0*a0);/gi

/** Applied to every note before it is parsed. */
export const normalizeMarkdown = (text = ''): string =>
  replaceOutsideCode(stripZeroWidthBeforeHash(escapeUnclosedHtmlTags(text)), noBreakSpace, ' ')

/** The editor writes a zero-width character before a hashtag at the start of a line, which would break searches. */
export const stripZeroWidthBeforeHash = (text: string): string =>
  replaceOutsideCode(text, zeroWidthBeforeHash, '')
