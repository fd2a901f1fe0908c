import { expect, test, vi } from 'vitest'
import { conversation, startAssistant } from './testAssistant.ts'

test('a stop that the service does not hear is repeated', async () => {
  vi.spyOn(console, 'warn').mockImplementation(() => {})
  const { store, calls, turns, type } = startAssistant()
  const callService = fetch
  let attempts = 0
  vi.stubGlobal('fetch', async (address: string, init?: RequestInit) => {
    if (String(address).includes('persistPartial') && ++attempts <= 2) throw new TypeError('Failed to fetch')
    return callService(address, init)
  })
  type('tell me')
  await vi.waitFor(() => expect(turns).toHaveLength(1))
  await store.abortAiChat()
  expect(store.conversation?.canCatchUp, 'the service would show more of it').toBe(false)
  await vi.waitFor(() => expect(store.conversation?.canCatchUp).toBe(true), { timeout: 5000 })
  expect(calls.map(([procedure]) => procedure)).toContain('conversation.persistPartial')
})

test('an answer that has gone on since a reload is stopped', async () => {
  let isRunning = true
  const answer = {
    id: 'a-turn',
    role: 'assistant',
    parts: [{ type: 'text', text: 'Once' }],
    createdAt: new Date(),
  }
  const { store, calls } = startAssistant({
    'conversation.get': () => {
      const { messages, ...row } = conversation('c', 'tell me')
      return {
        ...row,
        messages: [...messages, answer],
        ...(isRunning && { lastAnswer: 'running', runningTurnId: 'turn' }),
      }
    },
  })
  await store.openConversation('c')
  isRunning = false
  await store.abortAiChat()
  expect(store.conversation?.isAnsweredElsewhere).toBe(false)
  expect(calls).toContainEqual(['conversation.persistPartial', { id: 'c', cloudTurnId: 'turn' }])
})
