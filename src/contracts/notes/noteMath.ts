// A named import: importing the whole package would include its HTML half, and KaTeX would be bundled with the editor,
// which loads on every visit.
import { math } from 'micromark-extension-math'
import type { Construct, Extension } from 'micromark-util-types'
import { isFormula } from './isFormula.ts'

const withoutPrices = (construct: Construct): Construct => ({
  ...construct,
  tokenize(effects, ok, nok) {
    return construct.tokenize.call(
      this,
      effects,
      (code) => {
        const [, formula] = this.events.at(-1) ?? []
        const next = code === null || code < 0 ? '' : String.fromCharCode(code)
        return !formula || isFormula(this.sliceSerialize(formula), next) ? ok(code) : nok(code)
      },
      nok,
    )
  },
})

/** Formulas between two "$", or in a block between two lines of "$$". */
export function noteMath(): Extension {
  const { text = {}, ...others } = math()
  const constructs = Object.entries(text).map(([code, known = []]) => [
    code,
    [known].flat().map(withoutPrices),
  ])
  return { ...others, text: Object.fromEntries(constructs) }
}
