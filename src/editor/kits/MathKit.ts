import { createPlatePlugin } from 'platejs/react'
import { EquationElement } from '../elements/math/EquationElement.tsx'
import { InlineEquationElement } from '../elements/math/InlineEquationElement.tsx'
import { equationRule, inlineEquationRule } from '../rules/equationRules.ts'

const node = { isElement: true, isVoid: true }

export const MathKit = [
  createPlatePlugin({
    key: 'inline_equation',
    node: { ...node, isInline: true, component: InlineEquationElement },
    inputRules: [inlineEquationRule],
  }),
  createPlatePlugin({
    key: 'equation',
    node: { ...node, component: EquationElement },
    inputRules: [equationRule],
  }),
]
