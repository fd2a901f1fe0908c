import { expect, test, vi } from 'vitest'
import { AiStore } from '../../../stores/ai/AiStore.ts'
import { RootStore } from '../../../stores/RootStore.ts'
import { openNote } from '../../testNote.ts'
import { createEditorAiTransport } from './createEditorAiTransport.ts'

test('before the models have loaded, a note goes to the chosen one', async () => {
  const asked: unknown[] = []
  vi.stubGlobal('fetch', async (_: string, init: RequestInit) => {
    asked.push(JSON.parse(String(init.body)).modelId)
    return new Response('data: [DONE]')
  })
  const send = createEditorAiTransport({ api: '', editor: openNote('A secret.') })
  const ask = () =>
    send(
      {
        id: 'editor',
        messages: [],
        trigger: 'submit-message',
        ctx: { children: [], selection: null, toolName: null },
      },
      new AbortController().signal,
    )
  await ask()
  RootStore.Get(AiStore).selectedChatModel.save('at-home')
  await ask()
  expect(asked).toEqual([undefined, 'at-home'])
})
