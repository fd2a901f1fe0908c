// A named import: importing the whole package would include its HTML half, and KaTeX would be bundled with the editor,
// which loads on every visit.
import { math } from 'micromark-extension-math'
import type { Extension } from 'micromark-util-types'
import { typesetFormula } from './typesetFormula.ts'

export interface MathPlugins {
  syntax: Extension
  /** Returns HTML: the typeset formula, or its source if it is invalid. */
  typeset: (formula: string, isOnOwnLine: boolean) => string
}

export const mathPlugins: MathPlugins = { syntax: math(), typeset: typesetFormula }
