import type { Extension } from 'micromark-util-types'
import { noteMath } from '../../contracts/notes/noteMath.ts'
import { typesetFormula } from './typesetFormula.ts'

export interface MathPlugins {
  syntax: Extension
  /** Returns HTML: the typeset formula, or its source if it is invalid. */
  typeset: (formula: string, isOnOwnLine: boolean) => string
}

export const mathPlugins: MathPlugins = { syntax: noteMath(), typeset: typesetFormula }
