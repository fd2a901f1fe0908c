import { frontMatter } from '../transfer/frontMatter.ts'
import { escapeLiteral, literalSigns } from './literalSigns.ts'
import { replaceOutsideCode } from './outsideCode.ts'

/** Keeps the signs in dates, sums and paths that Markdown would take for its own. */
export function escapeFigures(pasted: string): string {
  const text = escapeSigns(replaceOutsideCode(pasted, addressOrLiteral, escapeUnlessAddress), year)
  const signs: RegExp[] = []
  if (/^[ \t]*\+[ \t]*\d/m.test(text)) signs.push(/(?=[-+][ \t])(?<=^[ \t]*)[-+]/gm)
  // A line below a sum, or the one above a signature, would make a heading of the line before.
  if (!frontMatter.test(text)) signs.push(/(?=[-=]+[ \t]*$)(?<=\d.*\n[ \t]*)[-=]|(?<=\n)-(?=-[ \t]*$)/gm)
  if (!isCounted(text)) signs.push(/(?<=^[ \t]*\d{1,9})[.)](?=[ \t])/gm)
  return signs.reduce(escapeSigns, text)
}

/** Whole addresses are found so that their signs stay. */
const addressOrLiteral = new RegExp(`(?:://|www\\.)\\S+|${literalSigns.source}`, literalSigns.flags)

const escapeUnlessAddress = ([found]: RegExpExecArray) =>
  /^(?:www\.|:)/i.test(found) ? found : escapeLiteral(found)

const escapeSigns = (text: string, sign: RegExp) => replaceOutsideCode(text, sign, ([found]) => `\\${found}`)

/** No list is that long, and a year in one line says nothing of the numbers before others. */
const year = /(?<=^[ \t]*[12]\d{3})[.)](?=[ \t])/gm

/**
 * The same for a text that people are still typing. A sign at its end has begun nothing yet: "14." may become "14. January".
 */
export const escapeUnfinished = (text: string) =>
  escapeFigures(text)
    .replace(/((?:^|\n)[ \t]*\d{0,9})([-+*>.)])$/, '$1\\$2')
    .replace(/((?:^|\n)[ \t]*(?!1[.)])\d{1,9})([.)] )$/, '$1\\$2')

/** Whether the numbers before lines are those of lists. Dates have a month behind them, or leave days out. */
function isCounted(text: string): boolean {
  const last = new Map<string, number>()
  return Array.from(text.matchAll(/^([ \t]*)(\d{1,9})[.)][ \t]+(\d{1,2}\.(?!\d))?/gm)).every(
    ([, indent = '', digits, month]) => {
      const [number, before] = [Number(digits), last.get(indent)]
      last.set(indent, number)
      return !month && (before === undefined || number === before + 1 || number === 1)
    },
  )
}
