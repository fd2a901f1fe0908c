import type { SlateEditor } from 'platejs'
import { moveCaretBehindVoid } from '../../surface/caret/moveCaretBehindVoid.ts'

/** A tag in the list of suggestions. `key` and `text` are both its path. */
interface TagSuggestion {
  key: string
  text: string
}

let source: (() => TagSuggestion[] | undefined) | undefined

/** Sets where all editors on the page get their suggestions from. */
export function setTagSuggestionSource(next: () => TagSuggestion[] | undefined) {
  source = next
}

export function getTagSuggestions(): TagSuggestion[] {
  try {
    return source?.() ?? []
  } catch {
    return []
  }
}

/** Inserts a tag at the caret, and moves the caret behind it. */
export function insertTag(editor: SlateEditor, { key, text }: TagSuggestion) {
  editor.tf.insertNodes({ type: 'mention', key, value: text, children: [{ text: '' }] })
  moveCaretBehindVoid(editor)
}
