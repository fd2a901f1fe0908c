import type { SlateEditor } from 'platejs'

/** Inserts a formula into the text. Without `expression`, it takes the selected text. */
export function insertInlineEquation(editor: SlateEditor, expression?: string) {
  const texExpression = expression ?? editor.api.string(editor.selection ?? undefined)
  const equation = { type: 'inline_equation', texExpression, children: [{ text: '' }] }
  // A caret on the formula would open its form, and what is typed next would replace the expression.
  editor.tf.insertNodes(texExpression ? [equation, { text: '' }] : equation)
}
