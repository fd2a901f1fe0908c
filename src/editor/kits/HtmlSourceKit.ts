import { type SlateEditor, TextApi } from 'platejs'
import { createPlatePlugin } from 'platejs/react'

/** The HTML that the caret stands in or touches. */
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

/** What is typed before or behind HTML is plain text. As HTML, its "<" and its "&" would mean something. */
function leaveSource(editor: SlateEditor) {
  if (sourceAtCaret(editor)?.isOutside) editor.tf.removeMark('html')
}

/** HTML that no element or mark stands for, shown and edited as its source. */
export const HtmlSourceKit = [
  createPlatePlugin({
    key: 'htmlSource',
    node: { type: 'html', isLeaf: true },
    render: { as: 'code' },
    // Told only afterwards, the browser would have put the letter into the source already.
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
        // The halves of a block of HTML would be no HTML any more.
        if (sourceAtCaret(editor)?.isOutside === false) return insertText('\n')
        insertBreak()
        const source = sourceAtCaret(editor)
        if (source?.text === '') editor.tf.unsetNodes('html', { at: source.path })
      },
    },
  })),
]
