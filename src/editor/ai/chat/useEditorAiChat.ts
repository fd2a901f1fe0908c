import { useEditorRef, usePluginOption } from 'platejs/react'
import { useEffect, useMemo } from 'react'
import { type AiChat, createAiChat } from './AiChat.ts'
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
    return () => first.stop()
  }, [editor, first])
  return usePluginOption(AiChatPlugin, 'chat')
}
