import { randomUUID } from 'node:crypto'
import { expect, test, vi } from 'vitest'
import type { AgentEvent } from '../../contracts/agents/agentEvent.ts'
import type { EnvelopeBody } from '../../contracts/agents/relayEnvelope.ts'
import type { ChatRequest } from '../../contracts/ai/chat.ts'
import { AiStore } from '../../stores/ai/AiStore.ts'
import { fakeProcedures } from '../../transport/testProcedures.ts'
import { handleRemoteAgentRelayError, receiveRemoteAgentEvent } from './remoteRuns.ts'

/** Questions are for an agent on another computer. */
function startPhone() {
  // As in a new tab, or it would go on with the conversation of the last test.
  sessionStorage.clear()
  const store = new AiStore()
  const send = vi.fn(async (_: EnvelopeBody) => {})
  store.setRemoteAgentConnection({ deviceId: 'desk', online: true, runtimes: ['codex'], send })
  store.selectedAgentRuntime.save('codex')
  const ask = (text: string) => {
    store.input = text
    void store.onInputSubmit()
  }
  return { store, send, ask }
}

/** An agent on another computer works, and a second question waits for it. */
async function askTwice() {
  let turns = 0
  fakeProcedures({
    'conversation.list': () => [],
    'conversation.get': () => {
      throw new Error('The service is away')
    },
    'agentRun.createConversation': () => ({ id: 'c', title: 'c' }),
    'agentRun.start': () => ({ id: `turn-${randomUUID()}-${++turns}`, executorEpoch: 1 }),
    'agentRun.interrupt': () => null,
  })
  const { store, send, ask } = startPhone()
  ask('first')
  await vi.waitFor(() => expect(send).toHaveBeenCalled(), 10_000)
  ask('second')
  await vi.waitFor(() => expect(store.queuedInput).toBe('second'))
  return { store, send }
}

test('when a computer goes away, the question that waits returns to the composer too', async () => {
  const { store } = await askTwice()
  handleRemoteAgentRelayError(store, 'device_offline', '')
  expect(store.queuedInput).toBe('')
  expect(store.input).toBe('first\nsecond')
  expect(store.isAnswering).toBe(false)
})

test('when another computer goes away, the run goes on', async () => {
  const { store } = await askTwice()
  store.setRemoteAgentConnection({ deviceId: 'laptop', online: false })
  handleRemoteAgentRelayError(store, 'device_offline', '')
  expect(store.isAnswering).toBe(true)
})

test('a question that waits is asked although the end of the answer before it can’t be loaded', async () => {
  const { store, send } = await askTwice()
  const [{ turnId = '' } = {}] = send.mock.calls[0] as [{ turnId?: string }]
  // The events before it are missing.
  const end: AgentEvent = {
    protocolVersion: 1,
    eventId: 'end',
    conversationId: 'c',
    turnId,
    executorEpoch: 1,
    createdAt: new Date().toISOString(),
    visibility: 'user',
    sequence: 9,
    delivery: 'durable',
    type: 'turn.status',
    payload: { status: 'completed' },
  }
  const logged = vi.spyOn(console, 'error').mockImplementation(() => {})
  await receiveRemoteAgentEvent(store, end)
  await vi.waitFor(() => expect(send).toHaveBeenCalledTimes(2))
  expect(send.mock.calls[1]).toMatchObject([{ payload: { input: 'second' } }])
  logged.mockRestore()
})

test('a question that follows a stopped one is in the same conversation, though the service has not named it yet', async () => {
  const isNamed = Promise.withResolvers<void>()
  let conversations = 0
  const asked: unknown[] = []
  fakeProcedures({
    'conversation.list': () => [],
    'agentRun.createConversation': async () => {
      const id = `c-${++conversations}`
      await isNamed.promise
      return { id, title: id }
    },
    'agentRun.start': (input) => {
      const { conversationId, input: text } = input as { conversationId: string; input: string }
      asked.push([conversationId, text])
      return { id: `turn-${randomUUID()}`, executorEpoch: 1 }
    },
    'agentRun.interrupt': () => null,
  })
  const { store, ask } = startPhone()
  ask('first')
  await vi.waitFor(() => expect(conversations).toBe(1), 10_000)
  await store.abortAiChat()
  ask('second')
  await vi.waitFor(() => expect(store.isAnswering).toBe(true))
  isNamed.resolve()
  await vi.waitFor(() => expect(asked).toHaveLength(2))
  expect(asked).toEqual([
    ['c-1', 'first'],
    ['c-1', 'second'],
  ])
})

test('a question to an agent is in the conversation of the one to the cloud that was stopped before it', async () => {
  const isListed = Promise.withResolvers<void>()
  let first: ChatRequest['messages'] = []
  const asked: unknown[] = []
  fakeProcedures({
    'conversation.persistPartial': () => null,
    'conversation.list': async () => {
      await isListed.promise
      return [{ id: 'cloud', isPinned: false }]
    },
    'conversation.get': () => ({ id: 'cloud', messages: first }),
    'agentRun.createConversation': () => ({ id: 'another', title: '' }),
    'agentRun.start': (input) => {
      asked.push(input)
      return { id: `turn-${randomUUID()}`, executorEpoch: 1 }
    },
  })
  const callProcedure = fetch
  vi.stubGlobal('fetch', (address: string, init: RequestInit) => {
    if (!address.endsWith('/api/chat')) return callProcedure(address, init)
    first = JSON.parse(String(init.body)).messages
    return new Promise((_, reject) => {
      init.signal?.addEventListener('abort', () => reject(init.signal?.reason))
    })
  })
  const { store, ask } = startPhone()
  store.selectedAgentRuntime.save('cloud')
  ask('first')
  await vi.waitFor(() => expect(first).toHaveLength(1))
  void store.abortAiChat()
  store.selectedAgentRuntime.save('codex')
  ask('second')
  await vi.waitFor(() => expect(store.isAnswering).toBe(true))
  isListed.resolve()
  await vi.waitFor(() => expect(asked).toMatchObject([{ conversationId: 'cloud', input: 'second' }]))
  expect(store.conversation?.messages.map(({ content }) => content)).toEqual(['first', 'second'])
})

test('a question whose answer was lost is sent again under the same id', async () => {
  const sent: unknown[] = []
  fakeProcedures({
    'conversation.list': () => [],
    'agentRun.createConversation': () => ({ id: 'lost', title: 'lost' }),
    'agentRun.start': (input) => {
      sent.push((input as { clientMessageId: string }).clientMessageId)
      if (sent.length === 1) throw new Error('The line is gone')
      return { id: `turn-${randomUUID()}`, executorEpoch: 1 }
    },
  })
  const { store, send, ask } = startPhone()
  ask('again')
  await vi.waitFor(() => expect([sent.length, store.input]).toEqual([1, 'again']))
  ask('again')
  await vi.waitFor(() => expect(send).toHaveBeenCalled())
  expect(sent[1]).toBe(sent[0])
})
