import { replaceOutsideCode } from './outsideCode.ts'

/**
 * Markdown for people who paste it as text: a date is stored as "14\. January", and a line ends with a backslash. That of "\|"
 * stays, or the word behind it would stand in the next column.
 */
export const withoutEscapes = (markdown: string): string =>
  replaceOutsideCode(markdown, /\\([!-/:-@[-`{}~]|(?=\n))/g, ([, sign = '']) => sign)
