import { render } from '@testing-library/react'
import { expect, test } from 'vitest'
import type { StoredAgentEvent } from '../../contracts/ai/chat.ts'
import { AgentAnswer } from './AgentAnswer.tsx'

const event = (type: string, itemId: string, payload: StoredAgentEvent['payload']): StoredAgentEvent => ({
  type,
  itemId,
  eventId: `${type} ${itemId}`,
  payload,
  createdAt: '2026-08-01T09:00:00.000Z',
  visibility: 'user',
})

test('the words of a running agent read no results again, and its steps still end', () => {
  let reads = 0
  const result = { toJSON: () => ++reads }
  let events = ['read', 'write'].map((id) => event('tool.started', id, { toolName: id }))
  events.push(event('tool.completed', 'read', { result }))
  const { container, rerender } = render(<AgentAnswer events={events} markerIndex={0} />)
  const add = (added: StoredAgentEvent) => {
    events = [...events, added]
    rerender(<AgentAnswer events={events} markerIndex={0} />)
  }
  const readAtFirst = reads
  for (const delta of ['I ', 'have ', 'it.']) add(event('assistant.text.delta', 'answer', { delta }))
  expect(reads).toBe(readAtFirst)
  const running = () => container.querySelectorAll('.agent-activity-pulse').length
  expect(running()).toBe(1)
  add(event('tool.completed', 'write', {}))
  expect(running()).toBe(0)
})
