import { useEditorRef, usePluginOption } from 'platejs/react'
import { useEffect, useMemo } from 'react'
import { copyText } from '../../../platform/copyText.ts'
import { RootStore } from '../../../stores/RootStore.ts'
import { ToastPlugin } from '../../../stores/toasts/Toast.ts'
import { UserStore } from '../../../stores/user/UserStore.ts'
import { translations } from '../../../texts/translations.ts'
import { waitingComments } from '../comments/aiComments.ts'
import { type AiChat, answerText, createAiChat } from './AiChat.ts'
import { AiChatPlugin } from './AiChatPlugin.ts'
import { applyAiData } from './applyAiData.ts'
import { createEditorAiTransport } from './createEditorAiTransport.ts'

/** Connects an editor with its chat. Mount it once per editor. */
export function useEditorAiChat(): AiChat {
  const editor = useEditorRef()
  const { api } = usePluginOption(AiChatPlugin, 'chatOptions')
  const first = useMemo(
    () =>
      createAiChat({
        id: 'editor',
        transport: createEditorAiTransport({ api, editor }),
        onData: (part) => applyAiData(editor, part),
        onChange: (chat) => editor.setOption(AiChatPlugin, 'chat', chat),
      }),
    [editor, api],
  )
  useEffect(() => {
    editor.setOption(AiChatPlugin, 'chat', first)
    return () => {
      offerCopy(answerText(editor.getOption(AiChatPlugin, 'chat')) || waitingComments(editor))
      first.stop()
    }
  }, [editor, first])
  return usePluginOption(AiChatPlugin, 'chat')
}

/** An answer that nobody has decided on is gone with its editor, and may have taken a minute. */
function offerCopy(answer: string) {
  // The next user of the device must not read it.
  if (!answer || !RootStore.Get(UserStore).isLogin) return
  const { t } = translations
  RootStore.Get(ToastPlugin).errorAction(t('ai-text-left'), t('copy'), () => copyText(answer))
}
