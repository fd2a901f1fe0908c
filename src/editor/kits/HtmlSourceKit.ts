import { type SlateEditor, TextApi } from 'platejs'
import { createPlatePlugin } from 'platejs/react'

/** HTML without an element or mark of its own, shown and edited as source. */
export const HtmlSourceKit = [
  createPlatePlugin({
    key: 'htmlSource',
    node: { type: 'html', isLeaf: true },
    render: { as: 'code' },
    // `insertText` alone is too late here: the browser would have inserted the letter into the source already.
    handlers: {
      onDOMBeforeInput: ({ editor, event }) => {
        if ('inputType' in event && event.inputType === 'insertText') leaveSource(editor)
      },
    },
  }).overrideEditor(({ editor, tf: { insertText, insertBreak } }) => ({
    transforms: {
      insertText: (text, options) => {
        if (!options?.at) leaveSource(editor)
        insertText(text, options)
      },
      insertBreak: () => {
        // Splitting HTML would leave two invalid halves.
        if (sourceAtCaret(editor)?.isOutside === false) return insertText('\n')
        insertBreak()
        const source = sourceAtCaret(editor)
        if (source?.text === '') editor.tf.unsetNodes('html', { at: source.path })
      },
    },
  })),
]

/** The HTML source that contains the caret or ends at it. */
function sourceAtCaret(editor: SlateEditor) {
  const { selection } = editor
  if (!selection || !editor.api.isCollapsed()) return undefined
  const { path, offset } = selection.anchor
  const [leaf] = editor.api.node(path) ?? []
  if (!TextApi.isText(leaf) || !leaf.html) return undefined
  const { text } = leaf
  const isOutside = (offset === 0 && /^(?:<|$)/.test(text)) || (offset === text.length && text.endsWith('>'))
  return { path, text, isOutside }
}

/** Makes text typed before or after HTML plain text, in which "<" and "&" have no meaning. */
function leaveSource(editor: SlateEditor) {
  if (sourceAtCaret(editor)?.isOutside) editor.tf.removeMark('html')
}
