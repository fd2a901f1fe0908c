import type { SlateEditor } from 'platejs'
import { plainText } from '../../document/plainText.ts'

/** Inserts a formula into the text. Without `expression`, it takes the selected text. */
export function insertInlineEquation(editor: SlateEditor, expression?: string) {
  const texExpression = expression ?? plainText(editor.api.fragment(editor.selection ?? undefined) ?? [])
  const equation = { type: 'inline_equation', texExpression, children: [{ text: '' }] }
  // A caret on the formula would open its form, and what is typed next would replace the expression.
  editor.tf.insertNodes(texExpression ? [equation, { text: '' }] : equation)
}
