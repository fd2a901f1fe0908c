import { expect, test } from 'vitest'
import type { Conversation } from '../../contracts/ai/conversation.ts'
import { reorderConversations } from './reorderConversations.ts'

const row = (id: string, groupId: string | null = null, isPinned = false): Conversation => ({
  id,
  title: id,
  groupId,
  isPinned,
  isShare: false,
  sortOrder: 0,
  createdAt: '',
  updatedAt: '',
  agentRuntime: null,
  agentDeviceId: null,
})

const all = [row('p', null, true), row('a'), row('x', 'g'), row('b'), row('c'), row('y', 'g')]
const ungrouped = all.filter(({ groupId }) => groupId === null)

test.each([
  ['a', 'c', 'p b x c a y'],
  ['c', 'a', 'p c x a b y'],
  ['p', 'a', undefined],
  ['a', 'a', undefined],
  ['a', 'x', undefined],
])('%s dropped on %s gives %s', (id, target, expected) => {
  expect(
    reorderConversations(all, ungrouped, id, target)
      ?.map((one) => one.id)
      .join(' '),
  ).toBe(expected)
})
