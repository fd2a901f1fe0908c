import type { SlateEditor } from 'platejs'

/** Inserts text at the caret in a code block, one code line per line. */
export function insertCode(editor: SlateEditor, text: string) {
  const [first = '', ...lines] = text.split(/\r\n?|\n/)
  const last = lines.pop()
  editor.tf.withoutNormalizing(() => {
    if (editor.api.isExpanded()) editor.tf.deleteFragment()
    editor.tf.insertText(first)
    if (last === undefined) return
    editor.tf.splitNodes({ always: true })
    const [, at] = editor.api.block() ?? []
    // Typed one after the other, 5,000 lines would take half a minute.
    const between = lines.map((line) => ({ type: 'code_line', children: [{ text: line }] }))
    editor.tf.insertNodes(between, { at })
    editor.tf.insertText(last)
  })
}
