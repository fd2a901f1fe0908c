import { createTextSubstitutionInputRule, type InsertTextInputRuleContext } from 'platejs'
import { createPlatePlugin } from 'platejs/react'
import { inProse } from '../rules/inProse.ts'
import { textSubstitutions } from '../rules/textSubstitutions.ts'

/** Quotes come in pairs, and open with the character that closes them. */
const enabled = (context: InsertTextInputRuleContext) =>
  inProse(/["']/.test(context.text) ? context.text : undefined)(context)

export const AutoformatKit = [
  createPlatePlugin({
    key: 'autoformatShortcuts',
    editOnly: true,
    inputRules: textSubstitutions.map((patterns) => createTextSubstitutionInputRule({ enabled, patterns })),
  }),
]
