// By name: who loads this package as a whole on demand also keeps its HTML half, and with it the typesetter would
// come with the editor, on every visit.
import { math } from 'micromark-extension-math'
import type { MathPlugins } from './loadMathPlugins.ts'
import { typesetFormula } from './typesetFormula.ts'

export const mathPlugins: MathPlugins = { syntax: math(), typeset: typesetFormula }
