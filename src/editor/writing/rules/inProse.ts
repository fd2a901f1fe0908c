import type { SelectionInputRuleContext } from 'platejs'
import { isOutsideCodeBlock } from '../../document/isOutsideCodeBlock.ts'
import { isInInlineCode } from './isInInlineCode.ts'

const openFormula = /(?:^|[\s([{'"`])\$\$?(?![\s$])([^$]*)$/
const texGroup = /\{[^}]*\}?/g
/** A number that is not followed by an operator or a variable. */
const price = /^\d[\d.,]*[:;!?]?\s+(?![\s+/=<>^\\-]|\*(?:\s|$)|[a-z](?!\p{L})|$)/iu
/** A word between spaces or after a quote or delimiter, or a character of a script without spaces. */
const word = /(?:^|\s)\p{L}{3,}[,.:;!?]?\s|\s(?:[*_~`"']+|==)\p{L}{3}|[\p{sc=Han}\p{sc=Hira}\p{sc=Kana}]/u
const url = /:\/\/|\bwww\.|\b(?:mailto|tel):|\]\(/i

/**
 * Returns the formula or URL at the end of a text. Before its second "$", a formula looks like a price or a shell
 * variable, but these are followed by words.
 */
function verbatimEnd(text: string): string | undefined {
  const formula = openFormula.exec(text)?.[1]
  if (formula !== undefined && !price.test(formula) && !word.test(formula.replace(texGroup, '')))
    return formula
  const last = text.split(/\s/).at(-1) ?? ''
  const start = last.search(url)
  return start < 0 ? undefined : last.slice(start)
}

/**
 * Enables an input rule only outside of code, formulas and URLs, which must stay as typed. A pair whose `opening` comes
 * before a formula or URL may still close after it, as in "**only $5**". In code, only its own backtick closes a pair.
 */
export const inProse =
  (opening = '') =>
  (context: SelectionInputRuleContext) => {
    const text = context.getBlockTextBeforeSelection()
    if (opening !== '`' && isInInlineCode(context.editor, text)) return false
    return !verbatimEnd(text)?.includes(opening) && isOutsideCodeBlock(context)
  }

/** Enables a rule for the marks around words. In "__.__.2028" and "*.*" they are text. */
export const aroundWords = (opening: string) => (context: SelectionInputRuleContext) => {
  const text = context.getBlockTextBeforeSelection()
  return /[\p{L}\p{N}]/u.test(text.slice(text.lastIndexOf(opening))) && inProse(opening)(context)
}
