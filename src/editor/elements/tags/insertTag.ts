import type { SlateEditor } from 'platejs'
import type { TagSuggestion } from './tagSuggestions.ts'

/** Puts a tag at the caret, and the caret right behind it. */
export function insertTag(editor: SlateEditor, { key, text }: TagSuggestion) {
  editor.tf.insertNodes({ type: 'mention', key, value: text, children: [{ text: '' }] })
  editor.tf.move({ unit: 'offset' })
}
