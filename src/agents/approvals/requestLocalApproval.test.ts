import { beforeEach, expect, test, vi } from 'vitest'
import type { AgentEventOf } from '../../contracts/agents/agentEvent.ts'
import { DialogStore } from '../../stores/DialogStore.ts'
import { RootStore } from '../../stores/RootStore.ts'
import { resolveApproval, withdrawApproval } from './requestLocalApproval.tsx'

beforeEach(() => {
  vi.useFakeTimers()
  return () => vi.useRealTimers()
})

const fiveMinutes = 300_000

function ask(requestId: string) {
  const [createdAt, expiresAt] = [0, fiveMinutes].map((time) => new Date(time).toISOString())
  const request = { requestId, capability: 'process.exec', arguments: {} }
  const event = {
    createdAt,
    payload: { request, reason: '', expiresAt },
  } as AgentEventOf<'approval.requested'>
  return resolveApproval(event, { source: 'local', signal: new AbortController().signal })
}

test('an agent whose requests nobody answers is told so, also if one has waited behind another', async () => {
  const answers = Promise.all([ask('one'), ask('two')])
  await vi.advanceTimersByTimeAsync(fiveMinutes)
  expect(await answers).toMatchObject([{ decision: 'deny' }, { decision: 'deny' }])
  expect(RootStore.Get(DialogStore).isOpen).toBe(false)
})

test('a request that was decided on another device is not answered here', async () => {
  const answer = ask('one')
  await vi.advanceTimersByTimeAsync(1000)
  withdrawApproval('one')
  expect(await answer).toBeUndefined()
})
