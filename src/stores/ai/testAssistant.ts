import { vi } from 'vitest'
import type { ChatRequest, ChatStreamEvent } from '../../contracts/ai/chat.ts'
import { fakeProcedures } from '../../transport/testProcedures.ts'
import { AiStore } from './AiStore.ts'

/** A stored conversation with one question. */
export const conversation = (id: string, text: string) => ({
  id,
  title: id,
  messages: [{ id: 'u-1', role: 'user', parts: [{ type: 'text', text }], createdAt: new Date() }],
})

/** A service whose answers the test writes, one for each question. */
export function startAssistant(procedures: Parameters<typeof fakeProcedures>[0] = {}) {
  const calls = fakeProcedures({
    'conversation.list': () => [],
    'conversation.followups': () => [],
    'conversation.persistPartial': () => null,
    'conversation.settleEdit': () => null,
    'conversation.get': (input) => {
      const { id } = input as { id: string }
      return conversation(id, `question of ${id}`)
    },
    ...procedures,
  })
  const callProcedure = fetch
  const turns: {
    request: ChatRequest
    say: (...events: ChatStreamEvent[]) => void
    end: () => void
    lose: () => void
  }[] = []
  vi.stubGlobal('fetch', async (address: string, init: RequestInit = {}) => {
    if (!String(address).endsWith('/api/chat')) return callProcedure(address, init)
    const request: ChatRequest = JSON.parse(String(init.body))
    const { readable, writable } = new TransformStream<Uint8Array, Uint8Array>()
    const writer = writable.getWriter()
    const write = (text: string) => void writer.write(new TextEncoder().encode(text)).catch(() => {})
    init.signal?.addEventListener('abort', () => void writer.abort(init.signal?.reason).catch(() => {}))
    turns.push({
      request,
      say: (...events) => write(events.map((event) => `data: ${JSON.stringify(event)}\n\n`).join('')),
      end: () => void writer.close(),
      lose: () => void writer.abort(new TypeError('network error')),
    })
    const id = request.conversationId ?? `new-${turns.length}`
    const headers = { 'x-conversation-id': id, 'x-cloud-turn-id': `turn-${turns.length}` }
    return new Response(readable, { headers: { ...headers, 'content-type': 'text/event-stream' } })
  })
  // As in a new tab, or it would go on with the conversation of the last test.
  sessionStorage.clear()
  const store = new AiStore()
  const texts = () => store.conversation?.messages.map(({ content }) => content)
  const type = (text: string) => {
    store.input = text
    void store.onInputSubmit()
  }
  return { store, calls, turns, texts, type }
}

export const say = (delta: string): ChatStreamEvent => ({ type: 'text-delta', delta })
