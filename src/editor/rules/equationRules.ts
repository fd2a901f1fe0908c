import {
  createBlockFenceInputRule,
  defineInputRule,
  type InsertTextInputRuleContext,
  matchDelimitedInline,
  type SlateEditor,
} from 'platejs'
import { insertEquation, insertInlineEquation } from '../elements/math/insertEquation.ts'
import { outsideCode } from '../outsideCode.ts'
import { mayBeMarker } from './markerRule.ts'

const mayStandBefore = /[\s([{'"`]/
const mayFollow = /[\s)\]}:;,.!?'"`]/

const enabled = ({ editor }: { editor: SlateEditor }) =>
  outsideCode({ editor }) && !editor.api.some({ match: { type: ['equation', 'inline_equation'] } })

/** The second "$" turns what stands since the first one into a formula. Prices and sums stay text. */
export const inlineEquationRule = defineInputRule({
  target: 'insertText',
  trigger: '$',
  enabled,
  resolve: (context: InsertTextInputRuleContext) =>
    context.options?.at
      ? undefined
      : matchDelimitedInline(context, {
          open: '$',
          requireClosingDelimiter: false,
          boundaryRe: mayStandBefore,
          followRe: mayFollow,
        }),
  apply: ({ editor }, { content, deleteRange }) => {
    editor.tf.delete({ at: deleteRange })
    insertInlineEquation(editor, content)
  },
})

/** Enter behind a line of "$$" opens a formula in its place. */
export const equationRule = createBlockFenceInputRule({
  fence: '$$',
  block: 'p',
  on: 'break',
  priority: 100,
  enabled: mayBeMarker,
  apply: ({ editor }, { path }) => {
    editor.tf.removeNodes({ at: path })
    insertEquation(editor, { at: path, select: true })
    return true
  },
})
