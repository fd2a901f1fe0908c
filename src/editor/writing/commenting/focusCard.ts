import type { SlateEditor } from 'platejs'
import { isText } from '../../document/nodeKinds.ts'
import { threadOf } from '../../marks/comments/commentMarks.ts'
import { CommentPlugin } from '../../marks/comments/discussionPlugins.ts'
import { SuggestionPlugin } from '../../marks/suggestions/SuggestionPlugin.ts'
import { suggestionOf } from '../../marks/suggestions/suggestionData.ts'
import { textAtCaret } from './threadOperations.ts'

const requests = new WeakSet<SlateEditor>()

/** Opens the card of the words at the caret and moves the focus there. Returns whether there is one. */
export function focusCard(editor: SlateEditor): boolean {
  const text = editor.api.isCollapsed() && textAtCaret(editor)
  if (!text || !isText(text)) return false
  const thread = threadOf(text) ?? null
  const suggestion = suggestionOf(text)?.id ?? null
  if (!thread && !suggestion) return false
  requests.add(editor)
  editor.setOption(CommentPlugin, 'activeId', null)
  editor.setOption(CommentPlugin, 'activeId', thread)
  editor.setOption(SuggestionPlugin, 'activeId', suggestion)
  return true
}

/** Whether the card that has just opened should take the focus. */
export const takeFocusRequest = (editor: SlateEditor): boolean => requests.delete(editor)
