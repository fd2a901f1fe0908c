import type { SlateEditor } from 'platejs'

type Place = Parameters<SlateEditor['tf']['insertNodes']>[1]

/** Inserts an empty formula as a block. */
export const insertEquation = (editor: SlateEditor, place?: Place) =>
  editor.tf.insertNodes({ type: 'equation', texExpression: '', children: [{ text: '' }] }, place)

/** Inserts a formula into the text. Without `expression`, it takes the selected text. */
export function insertInlineEquation(editor: SlateEditor, expression?: string, place?: Place) {
  const texExpression = expression ?? editor.api.string(editor.selection ?? undefined)
  editor.tf.insertNodes({ type: 'inline_equation', texExpression, children: [{ text: '' }] }, place)
  // A caret on the formula would open its form, and what is typed next would replace the expression.
  if (texExpression) editor.tf.move({ unit: 'offset' })
}
