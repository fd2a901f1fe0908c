import { expect, test, vi } from 'vitest'
import type { DurableAgentEvent } from '../../contracts/agents/agentEvent.ts'
import { sleep } from '../../platform/sleep.ts'
import { fakeProcedures } from '../../transport/testProcedures.ts'
import { AgentEventAppendQueue } from './AgentEventAppendQueue.ts'
import { appendAtLast } from './appendAgentEvents.ts'

const event = (sequence: number): DurableAgentEvent => ({
  protocolVersion: 1,
  eventId: `event ${sequence}`,
  conversationId: 'conversation',
  turnId: 'turn',
  executorEpoch: 1,
  createdAt: '2026-12-28T12:00:00.000Z',
  visibility: 'user',
  delivery: 'durable',
  sequence,
  type: 'turn.status',
  payload: { status: 'running' },
})

test('what an agent did waits for the service, goes there together, and lacks only what is refused', async () => {
  const stored: number[] = []
  const answers: Parameters<typeof fakeProcedures>[0] = {}
  const calls = fakeProcedures(answers)
  const log = new AgentEventAppendQueue((events) => appendAtLast('turn', events))
  const numbers = Array.from({ length: 2000 }, (_, index) => index + 1)
  for (const number of numbers) log.enqueue(event(number))
  await sleep(100)
  answers['agentRun.append'] = (input) => {
    const { events } = input as { events: DurableAgentEvent[] }
    if (events.some(({ sequence }) => sequence === 7)) throw new Error('This event is refused')
    stored.push(...events.map(({ sequence }) => sequence))
  }
  window.dispatchEvent(new Event('online'))
  await log.drain()
  expect(stored).toEqual(numbers.filter((number) => number !== 7))
  expect(calls.length).toBeLessThan(150)
})

test.each([
  ['that fails for a moment gets the event', 3, true],
  ['that fails at an event each time does not hold up the others', Number.POSITIVE_INFINITY, false],
])('a service %s', async (_, failures, isStored) => {
  let calls = 0
  vi.stubGlobal('fetch', async () => {
    const error = { message: 'It failed', code: -32603, data: { code: 'INTERNAL_SERVER_ERROR' } }
    const isFailure = ++calls <= failures
    return Response.json([isFailure ? { error: { json: error } } : { result: { data: { json: null } } }])
  })
  // Ends the pauses between the attempts.
  const online = setInterval(() => window.dispatchEvent(new Event('online')), 5)
  expect(await appendAtLast('turn', [event(1)])).toBe(isStored)
  clearInterval(online)
})
