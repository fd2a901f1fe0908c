import type { SlateEditor } from 'platejs'
import { flushSync } from 'react-dom'

/** Draws a change before the next key comes, which would otherwise land where its place was. */
export const showNow = (editor: SlateEditor) => flushSync(() => editor.api.onChange())

/** Gives the editor the focus, and its caret, without waiting: the next letters of a quick writer are on their way. */
export function focusNow(editor: SlateEditor) {
  showNow(editor)
  const { operations } = editor
  // As long as there are changes, the editor puts off taking the focus. These are drawn already.
  editor.operations = []
  editor.tf.focus()
  editor.operations = operations
}
