import { replaceOutsideCode } from './outsideCode.ts'

const escapeOrDate = /\\([!-/:-@[-`{}~]|(?=\n))|<date value="([^"]*)" \/>|<\/?date(?: [^<>]*)?>/g

/**
 * Markdown for people who read it as text: a date is stored as "14\. January" or a tag, and a line ends with a backslash. That
 * of "\|" stays, or the word behind it would stand in the next column.
 */
export const withoutEscapes = (markdown: string): string =>
  replaceOutsideCode(markdown, escapeOrDate, ([, sign = '', day = '']) => sign + day)
