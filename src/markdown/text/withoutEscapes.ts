import { replaceOutsideCode } from './outsideCode.ts'

const escapeOrTag =
  /\\([!-/:-@[-`{}~]|(?=\n))|<date value="([^"]*)" \/>|<\/?(?:date|toggle)(?: [^<>]*)?>|\n*<!-- \/toggle -->/g

/**
 * Markdown for people who read it as text: a date is stored as "14\. January" or a tag, a toggle as tags, and a line ends with a
 * backslash. That of "\|" stays, or the word behind it would stand in the next column.
 */
export const withoutEscapes = (markdown: string): string =>
  replaceOutsideCode(markdown, escapeOrTag, ([, sign = '', day = '']) => sign + day)
