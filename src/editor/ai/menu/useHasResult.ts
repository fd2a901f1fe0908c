import { useEditorRef, usePluginOption } from 'platejs/react'
import { useSyncExternalStore } from 'react'
import { DiscussionPlugin } from '../../marks/comments/discussionPlugins.ts'
import { watchEditor } from '../../surface/selectionState.ts'
import { hasWaitingAnswer } from '../answer/waitingAnswer.ts'

/** Whether the note shows changes or comments of the AI that nobody has accepted yet. */
export function useHasResult(): boolean {
  const editor = useEditorRef()
  const discussions = usePluginOption(DiscussionPlugin, 'discussions')
  const isWaiting = useSyncExternalStore(
    (listener) => watchEditor(editor, listener),
    () => hasWaitingAnswer(editor),
  )
  return isWaiting || discussions.some((thread) => thread.isWaiting)
}
