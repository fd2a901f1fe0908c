import type { SlateEditor } from 'platejs'
import { localDay } from '../../../platform/timeZone.ts'
import { AiStore } from '../../../stores/ai/AiStore.ts'
import { RootStore } from '../../../stores/RootStore.ts'
import { shownLanguage } from '../../../texts/shownLanguage.ts'
import { EditorAiRequestError } from '../../../transport/chat/EditorAiRequestError.ts'
import { fetchWithIdleTimeout } from '../../../transport/chat/fetchWithIdleTimeout.ts'
import type { AiTransport } from './AiChat.ts'
import { AiChatPlugin } from './AiChatPlugin.ts'
import { getEditorAiContext } from './getEditorAiContext.ts'
import { resolveAiCommandUrl } from './resolveAiCommandUrl.ts'

interface Source {
  api: string
  editor: SlateEditor
}

/** Sends a chat's requests with the chosen model, and with the note as it is at that moment. */
export const createEditorAiTransport =
  ({ api, editor }: Source): AiTransport =>
  async (request, signal) => {
    const assistant = RootStore.Get(AiStore)
    const modelId = assistant.askedModelId
    const body = {
      ...request,
      ...editor.getOption(AiChatPlugin, 'chatOptions').body,
      ...(modelId && { modelId }),
      today: localDay(),
      editorContext: getEditorAiContext(editor, shownLanguage()),
    }
    const response = await fetchWithIdleTimeout(resolveAiCommandUrl(api), {
      method: 'POST',
      headers: { 'Content-Type': 'application/json' },
      credentials: 'include',
      body: JSON.stringify(body),
      signal,
    })
    if (!response.ok) {
      const refusal = await EditorAiRequestError.fromResponse(response)
      if (refusal.code === 'ai_model_not_found') void assistant.reloadChatModels()
      throw refusal
    }
    if (!response.body) throw new Error('The answer is empty.')
    return response.body
  }
