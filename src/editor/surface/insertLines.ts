import type { SlateEditor } from 'platejs'

/** Replaces the selection by a text, with a block for each of its lines. */
export function insertLines(editor: SlateEditor, text: string) {
  const [first = '', ...lines] = text.split('\n')
  if (first) editor.tf.insertText(first)
  else editor.tf.deleteFragment()
  for (const line of lines) {
    editor.tf.insertBreak()
    if (line) editor.tf.insertText(line)
  }
}
