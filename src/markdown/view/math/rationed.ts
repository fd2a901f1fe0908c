import type { MathPlugins } from './loadMathPlugins.ts'

/** Characters of HTML: some thousand usual formulas. */
const mostHtml = 4_000_000

/** The typesetter for one note. Formulas that are small enough each can stop the page together: the last stay as typed. */
export function rationed(typeset: MathPlugins['typeset']): MathPlugins['typeset'] {
  let left = mostHtml
  return (formula, isOnOwnLine) => {
    const html = left > 0 ? typeset(formula, isOnOwnLine) : ''
    left -= html.length
    return html
  }
}
