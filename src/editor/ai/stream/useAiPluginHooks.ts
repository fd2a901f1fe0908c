import type { PlateEditor } from 'platejs/react'
import { useEffect, useState } from 'react'
import { isBusy } from '../chat/AiChat.ts'
import { AiChatPlugin } from '../chat/AiChatPlugin.ts'
import { useEditorAiChat } from '../chat/useEditorAiChat.ts'
import { createAnswerWriter } from './createAnswerWriter.ts'
import { useAiStreamScroll } from './useAiStreamScroll.ts'

/** Connects an editor with its AI, whose answers it writes into the note. Mount it once per editor. */
export function useAiPluginHooks(editor: PlateEditor) {
  const chat = useEditorAiChat()
  const scroll = useAiStreamScroll(editor)
  const [writer] = useState(() => createAnswerWriter(editor, scroll))
  useEffect(() => writer.update(chat), [writer, chat])
  useEffect(() => writer.cancel, [writer])
  const state = chat.messages.length === 0 ? undefined : isBusy(chat) ? 'writing' : 'pending'
  useEffect(() => {
    // On the editor, since there may be thousands of marked texts.
    const surface = editor.api.toDOMNode(editor)
    if (!surface || !state) return
    surface.dataset.aiReviewState = state
    // The buttons that appear now would cover the end of the answer.
    if (state === 'pending' && editor.getOption(AiChatPlugin, 'mode') === 'insert') scroll.follow()
    return () => {
      delete surface.dataset.aiReviewState
    }
  }, [editor, state, scroll])
}
