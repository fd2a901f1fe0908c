import type { SelectionInputRuleContext } from 'platejs'
import { outsideCode } from '../outsideCode.ts'

const openFormula = /(?:^|[\s([{'"`])\$(?![\s$])([^$]*)$/
const texGroup = /\{[^}]*\}?/g
/** A number that stands alone: no operator and no single letter goes on with it. */
const price = /^\d[\d.,]*[:;!?]?\s+(?![\s+/=<>^\\-]|\*(?:\s|$)|[a-z](?!\p{L})|$)/iu
/** A word between blanks, one that begins with a quote or a mark, or a script that needs no blanks. */
const word = /(?:^|\s)\p{L}{3,}[,.:;!?]?\s|\s(?:[*_~`"']+|==)\p{L}{3}|[\p{sc=Han}\p{sc=Hira}\p{sc=Kana}]/u
const address = /:\/\/|\bwww\.|\b(?:mailto|tel):|\]\(/i

/**
 * The formula or the address that a text ends in. Until its second "$" a formula looks like a price or the name of
 * a variable: what tells them apart is that words follow these.
 */
function verbatimEnd(text: string): string | undefined {
  const formula = openFormula.exec(text)?.[1]
  if (formula !== undefined && !price.test(formula) && !word.test(formula.replace(texGroup, '')))
    return formula
  const last = text.split(/\s/).at(-1) ?? ''
  const start = last.search(address)
  return start < 0 ? undefined : last.slice(start)
}

/**
 * The condition of rules that change what was typed: in code, formulas and addresses every character counts. A pair
 * whose `opening` stands before a formula or an address may still close behind it, as in "**only $5**".
 */
export const inProse =
  (opening = '') =>
  (context: SelectionInputRuleContext) =>
    !verbatimEnd(context.getBlockTextBeforeSelection())?.includes(opening) && outsideCode(context)
