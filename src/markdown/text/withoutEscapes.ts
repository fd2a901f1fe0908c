import { replaceOutsideCode } from './outsideCode.ts'

/** Markdown for people who paste it as text: a date is stored as "14\. January", and a line ends with a backslash. */
export const withoutEscapes = (markdown: string): string =>
  replaceOutsideCode(markdown, /\\([!-/:-@[-`{-~]|(?=\n))/g, ([, sign = '']) => sign)
