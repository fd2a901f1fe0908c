import { escapeUnclosedHtmlTags } from './escapeUnclosedHtmlTags.ts'
import { replaceOutsideCode } from './outsideCode.ts'

const zeroWidthBeforeHash = /(?<=^|\n)[\u200B-\u200D\u2060\uFEFF]+(?=#)/g
export const noBreakSpace = /\u00A0|(?<=(?<!\\)(?:\\\\)*)&(?:nbsp|#160|#x0*a0);/gi

/** The editor writes an invisible character before a tag that begins a line, which would hide it from searches. */
export const stripZeroWidthBeforeHash = (text: string): string =>
  replaceOutsideCode(text, zeroWidthBeforeHash, '')

/** What every note goes through before it is shown or opened in the editor. */
export const normalizeMarkdown = (text = ''): string =>
  replaceOutsideCode(stripZeroWidthBeforeHash(escapeUnclosedHtmlTags(text)), noBreakSpace, ' ')
