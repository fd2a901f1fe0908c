import { createBlockStartInputRule, type InsertTextInputRuleContext } from 'platejs'
import { outsideCode } from '../outsideCode.ts'

/** The whole block becomes the rule, so that nothing of the dashes stays inside where nobody sees it. */
function insertRule({ editor, getBlockEntry }: InsertTextInputRuleContext) {
  const path = getBlockEntry()?.[1]
  if (!path) return false
  editor.tf.removeNodes({ at: path })
  editor.tf.insertNodes([{ type: 'hr', children: [{ text: '' }] }, editor.api.create.block()], {
    at: path,
    select: true,
  })
  return true
}

export const horizontalRuleRules = [
  createBlockStartInputRule({ enabled: outsideCode, trigger: '-', match: /^(--|—)$/, apply: insertRule }),
  createBlockStartInputRule({ enabled: outsideCode, trigger: ' ', match: '___', apply: insertRule }),
]
