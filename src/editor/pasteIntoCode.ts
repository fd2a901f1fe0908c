import type { SlateEditor } from 'platejs'

/** Puts text into a code block line by line, as it stands. */
export function pasteIntoCode(editor: SlateEditor, text: string) {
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
