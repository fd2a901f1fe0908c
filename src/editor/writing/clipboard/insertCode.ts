import type { SlateEditor } from 'platejs'

/** Inserts text at the caret in a code block, one code line per line. */
export function insertCode(editor: SlateEditor, text: string) {
  const [first = '', ...lines] = text.split(/\r\n?|\n/)
  editor.tf.withoutNormalizing(() => {
    if (editor.api.isExpanded()) editor.tf.deleteFragment()
    editor.tf.insertText(first)
    for (const line of lines) {
      editor.tf.splitNodes({ always: true })
      editor.tf.insertText(line)
    }
  })
}
