import { codeRanges } from '../../../src/contracts/notes/codeRanges.ts'

/** A callout with its icon before the text. */
const aside = /^<aside>\n(?:(\p{Extended_Pictographic}\S*)[ \t]*)?([\s\S]*?)\n?<\/aside>$/gmu

/** Two or more properties in lines of their own, below the title, or a date of the page. */
const properties =
  /^(# .*\n+)((?:[^\s:#>|-][^:\n]{0,60}: .*\n){2,}|(?:Created|Last edited) time: .*\n)(?:\n+|$)/

/** Converts what only exported pages have: properties become front matter, and asides callouts. */
export function exportedPage(text: string): string {
  const code = codeRanges(text)
  return text
    .replace(aside, (whole, icon = '💡', body, at) =>
      code.some(({ from, to }) => from <= at && at < to)
        ? whole
        : `<callout icon="${icon}">\n\n${body.trim()}\n\n</callout>`,
    )
    .replace(properties, '---\n$2---\n$1')
}
