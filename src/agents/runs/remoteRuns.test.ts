import { expect, test, vi } from 'vitest'
import { AiStore } from '../../stores/ai/AiStore.ts'
import { fakeProcedures } from '../../transport/testProcedures.ts'
import { handleRemoteAgentRelayError } from './remoteRuns.ts'

test('when a computer goes away, the question that waits returns to the composer too', async () => {
  fakeProcedures({
    'agentRun.createConversation': () => ({ id: 'c', title: 'c' }),
    'agentRun.start': () => ({ id: 'turn', executorEpoch: 1 }),
    'agentRun.interrupt': () => null,
  })
  const store = new AiStore()
  const send = vi.fn(async () => {})
  store.setRemoteAgentConnection({ deviceId: 'desk', online: true, runtimes: ['codex'], send })
  store.selectedAgentRuntime.save('codex')
  store.input = 'first'
  void store.onInputSubmit()
  await vi.waitFor(() => expect(send).toHaveBeenCalled(), 10_000)
  store.input = 'second'
  void store.onInputSubmit()
  await vi.waitFor(() => expect(store.queuedInput).toBe('second'))

  handleRemoteAgentRelayError(store, 'device_offline', '')
  expect(store.queuedInput).toBe('')
  expect(store.input).toBe('first\nsecond')
  expect(store.isAnswering).toBe(false)
})
