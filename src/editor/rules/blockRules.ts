import { type NodeEntry, PathApi, type SlateEditor, type TElement } from 'platejs'
import { mayBeHeading } from '../turnIntoHeading.ts'
import { markerRule } from './markerRule.ts'

export const headingRule = (level: number) =>
  markerRule({
    trigger: ' ',
    marker: new RegExp(`^#{${level}}$`),
    accepts: mayBeHeading,
    apply: (editor, [, at]) => editor.tf.setNodes({ type: `h${level}` }, { at }),
  })

export const quoteRule = markerRule({
  trigger: ' ',
  marker: /^>$/,
  apply: (editor, [, at]) => editor.tf.wrapNodes({ type: 'blockquote', children: [] }, { at }),
})

/** The rule stands before the text of its block. Where there is none, a plain paragraph follows. */
function insertRule(editor: SlateEditor, [, at]: NodeEntry<TElement>) {
  if (editor.api.isEmpty(at)) {
    editor.tf.removeNodes({ at })
    editor.tf.insertNodes(editor.api.create.block(), { at })
  }
  editor.tf.insertNodes({ type: 'hr', children: [{ text: '' }] }, { at })
  editor.tf.select(PathApi.next(at), { edge: 'start' })
}

export const horizontalRuleRules = [
  markerRule({ trigger: '-', marker: /^(?:--|—)$/, apply: insertRule }),
  markerRule({ trigger: ' ', marker: /^___$/, apply: insertRule }),
]
