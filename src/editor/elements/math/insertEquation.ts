import type { SlateEditor } from 'platejs'

type Place = Parameters<SlateEditor['tf']['insertNodes']>[1]

/** Inserts a formula on lines of its own, to be written yet. */
export const insertEquation = (editor: SlateEditor, place?: Place) =>
  editor.tf.insertNodes({ type: 'equation', texExpression: '', children: [{ text: '' }] }, place)

/** Inserts a formula into the text. Without an expression, the selected text becomes one. */
export function insertInlineEquation(editor: SlateEditor, expression?: string, place?: Place) {
  const texExpression = expression ?? editor.api.string(editor.selection ?? undefined)
  editor.tf.insertNodes({ type: 'inline_equation', texExpression, children: [{ text: '' }] }, place)
  // On a formula, the caret opens its form: whoever typed it in full would write over it.
  if (texExpression) editor.tf.move({ unit: 'offset' })
}
