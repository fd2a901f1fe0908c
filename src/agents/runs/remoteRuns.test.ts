import { randomUUID } from 'node:crypto'
import { expect, test, vi } from 'vitest'
import type { AgentEvent } from '../../contracts/agents/agentEvent.ts'
import type { EnvelopeBody } from '../../contracts/agents/relayEnvelope.ts'
import { AiStore } from '../../stores/ai/AiStore.ts'
import { fakeProcedures } from '../../transport/testProcedures.ts'
import { handleRemoteAgentRelayError, receiveRemoteAgentEvent } from './remoteRuns.ts'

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
  const store = new AiStore()
  const send = vi.fn(async (_: EnvelopeBody) => {})
  store.setRemoteAgentConnection({ deviceId: 'desk', online: true, runtimes: ['codex'], send })
  store.selectedAgentRuntime.save('codex')
  store.input = 'first'
  void store.onInputSubmit()
  await vi.waitFor(() => expect(send).toHaveBeenCalled(), 10_000)
  store.input = 'second'
  void store.onInputSubmit()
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
  const store = new AiStore()
  store.setRemoteAgentConnection({
    deviceId: 'desk',
    online: true,
    runtimes: ['codex'],
    send: async () => {},
  })
  store.selectedAgentRuntime.save('codex')
  store.input = 'first'
  void store.onInputSubmit()
  await vi.waitFor(() => expect(conversations).toBe(1), 10_000)
  await store.abortAiChat()
  store.input = 'second'
  void store.onInputSubmit()
  await vi.waitFor(() => expect(store.isAnswering).toBe(true))
  isNamed.resolve()
  await vi.waitFor(() => expect(asked).toHaveLength(2))
  expect(asked).toEqual([
    ['c-1', 'first'],
    ['c-1', 'second'],
  ])
})
