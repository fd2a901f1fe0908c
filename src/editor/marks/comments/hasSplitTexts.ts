import type { SlateEditor } from 'platejs'
import { hasSuggestions } from '../suggestions/suggestionData.ts'
import { hasComments } from './commentMarks.ts'

/** Whether comments or suggestions divide the text around the caret into more text nodes than its formatting does. */
export function hasSplitTexts(editor: SlateEditor): boolean {
  const [first = 0] = editor.selection?.anchor.path ?? []
  const block = editor.children[first]
  return !!block && (hasSuggestions(block) || hasComments(block))
}
