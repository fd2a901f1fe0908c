import { BaseFootnoteReferencePlugin } from '@platejs/footnote'
import type { SlateEditor } from 'platejs'

/** Puts a footnote at the caret, in place of the bracket that called for it. A new one gets its text at the end. */
export function insertFootnoteReference(editor: SlateEditor, identifier: string) {
  editor.tf.deleteBackward('character')
  editor.tf.insertNodes({ type: 'footnoteReference', identifier, children: [{ text: '' }] })
  editor.tf.move({ unit: 'offset' })
  editor.getTransforms(BaseFootnoteReferencePlugin).footnote.createDefinition({ identifier, focus: false })
}
