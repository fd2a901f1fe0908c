import {
  createBlockFenceInputRule,
  defineInputRule,
  type InsertTextInputRuleContext,
  matchDelimitedInline,
  type SlateEditor,
} from 'platejs'
import { isOutsideCodeBlock } from '../../document/isOutsideCodeBlock.ts'
import { blockTable } from '../blocks/blockTable.ts'
import { insertInlineEquation } from '../inline/insertInlineEquation.ts'
import { canBeMarker } from './blockRules.ts'
import { textBeforeCaret } from './textBeforeCaret.ts'

const allowedBefore = /[\s([{'"`]/
const allowedAfter = /[\s)\]}:;,.!?'"`]/

const enabled = ({ editor }: { editor: SlateEditor }) =>
  isOutsideCodeBlock({ editor }) && !editor.api.some({ match: { type: ['equation', 'inline_equation'] } })

/** Turns the text between two "$" into a formula. Prices stay text. */
export const inlineEquationRule = defineInputRule({
  target: 'insertText',
  trigger: '$',
  enabled,
  resolve: (context: InsertTextInputRuleContext) => {
    if (context.options?.at) return undefined
    const match = matchDelimitedInline(context, {
      open: '$',
      requireClosingDelimiter: false,
      boundaryRe: allowedBefore,
      followRe: allowedAfter,
    })
    // The framework's own text skips tags and the like, which would be deleted along with the text around them.
    return match && textBeforeCaret(context.editor).endsWith(`$${match.content}`) ? match : undefined
  },
  apply: ({ editor }, { content, deleteRange }) => {
    editor.tf.delete({ at: deleteRange })
    insertInlineEquation(editor, content)
  },
})

/** Replaces a line of "$$" with a formula when Enter is pressed. */
export const equationRule = createBlockFenceInputRule({
  fence: '$$',
  block: 'p',
  on: 'break',
  priority: 100,
  enabled: canBeMarker,
  apply: ({ editor }, { path }) => {
    editor.tf.removeNodes({ at: path })
    editor.tf.insertNodes(blockTable.equation.insert(), { at: path, select: true })
    return true
  },
})
