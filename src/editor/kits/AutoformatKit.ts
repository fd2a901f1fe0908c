import { createTextSubstitutionInputRule, type InsertTextInputRuleContext } from 'platejs'
import { createPlatePlugin } from 'platejs/react'
import { outsideCode } from '../outsideCode.ts'
import { isInFormula } from '../rules/isInFormula.ts'
import { textSubstitutions } from '../rules/textSubstitutions.ts'

const enabled = (context: InsertTextInputRuleContext) =>
  outsideCode(context) && !isInFormula(context.getBlockTextBeforeSelection())

export const AutoformatKit = [
  createPlatePlugin({
    key: 'autoformatShortcuts',
    editOnly: true,
    inputRules: textSubstitutions.map((patterns) => createTextSubstitutionInputRule({ enabled, patterns })),
  }),
]
