import { expect, onTestFinished, test, vi } from 'vitest'
import type { ChatRequest } from '../../contracts/ai/chat.ts'
import { online } from '../state/online.ts'
import type { AiStore } from './AiStore.ts'
import { say, startAssistant } from './testAssistant.ts'

test.each([
  ['a stop', 'stop'],
  ['a lost connection', 'lose'],
])('%s keeps what had arrived', async (_, way) => {
  const { store, calls, turns, texts, type } = startAssistant()
  type('tell me')
  await vi.waitFor(() => expect(turns).toHaveLength(1))
  turns[0]?.say(say('Once upon'))
  await vi.waitFor(() => expect(store.currentMessageResult.content).toBe('Once upon'))
  if (way === 'stop') await store.abortAiChat()
  else turns[0]?.lose()
  await vi.waitFor(() => expect(store.isAnswering).toBe(false))
  expect(texts()).toEqual(['tell me', 'Once upon'])
  const saved = calls.filter(([procedure]) => procedure === 'conversation.persistPartial')
  expect(saved).toHaveLength(way === 'stop' ? 1 : 0)
})

test.each([
  ['while its page waits', true],
  ['when the page looks again', false],
])('an answer to a question whose conversation was never named here still comes, %s', async (_, isOnline) => {
  let hasLine = isOnline
  online.setValue(isOnline)
  onTestFinished(() => online.setValue(true))
  let sent: ChatRequest | undefined
  const { store, texts, type } = startAssistant({
    'conversation.list': () => {
      if (!hasLine) throw new Error('The line is not back yet')
      return [
        { id: 'pinned', isPinned: true },
        { id: 'new', isPinned: false },
      ]
    },
    'conversation.get': (input) => {
      const answer = {
        id: `a-${sent?.turnId}`,
        role: 'assistant',
        parts: [{ type: 'text', text: 'At nine' }],
      }
      const messages = [...(sent?.messages ?? []), answer]
      return {
        ...Object(input),
        messages: messages.map((message) => ({ ...message, createdAt: new Date() })),
      }
    },
  })
  const callProcedure = fetch
  vi.stubGlobal('fetch', async (address: string, init: RequestInit) => {
    if (!address.endsWith('/api/chat')) return callProcedure(address, init)
    sent = JSON.parse(String(init.body))
    throw new TypeError('Failed to fetch')
  })
  type('when?')
  if (!isOnline) {
    await vi.waitFor(() => expect(store.conversation?.isUnanswered).toBe(true))
    hasLine = true
    await store.readAgain()
  }
  await vi.waitFor(() => expect(store.currentConversationId).toBe('new'))
  expect(texts()).toEqual(['when?', 'At nine'])
})

test('a first question that is stopped before its conversation has a name here stays in the history', async () => {
  let sent: ChatRequest | undefined
  const { store, type } = startAssistant({
    'conversation.list': () => [{ id: 'new', isPinned: false }],
    'conversation.get': () => ({
      id: 'new',
      messages: (sent?.messages ?? []).map((message) => ({ ...message, createdAt: new Date() })),
    }),
  })
  const callProcedure = fetch
  vi.stubGlobal('fetch', (address: string, init: RequestInit) => {
    if (!address.endsWith('/api/chat')) return callProcedure(address, init)
    sent = JSON.parse(String(init.body))
    return new Promise((_, reject) => {
      init.signal?.addEventListener('abort', () => reject(init.signal?.reason))
    })
  })
  type('when?')
  await vi.waitFor(() => expect(sent).toBeDefined())
  await store.abortAiChat()
  // Nothing waits on the device, or it would come back after the conversation is deleted.
  expect(store.conversation).toMatchObject({ id: 'new', sentQuestions: [] })
  store.newChat()
  expect(store.input).toBe('')
})

test('an edited question replaces the old one and all after it, and keeps its notes', async () => {
  const { store, turns, texts, type } = startAssistant()
  store.referencesNotes = [{ id: 'n1', title: 'Plan', content: 'sow beans' }]
  type('old words')
  await vi.waitFor(() => expect(turns).toHaveLength(1))
  turns[0]?.say(say('half an ans'))
  await vi.waitFor(() => expect(store.currentMessageResult.content).toBe('half an ans'))
  const question = store.conversation?.messages[0]?.id ?? ''
  void store.editUserMessage(question, 'new words')
  await vi.waitFor(() => expect(turns).toHaveLength(2))
  expect(texts()).toEqual(['new words'])
  expect(turns[1]?.request.replaces).toEqual([question])
  expect(turns[1]?.request.messages.at(-1)?.parts).toContainEqual({
    type: 'data-references',
    data: [{ id: 'n1', title: 'Plan' }],
  })
})

test.each([
  ['an edited question', (store: AiStore, id: string) => store.editUserMessage(id, 'new words')],
  ['a repeated question', (store: AiStore) => store.regenerate()],
])(
  '%s leaves the tool that is chosen for the next one while its answer is being stopped',
  async (_, repeat) => {
    const isStopped = Promise.withResolvers<null>()
    const { store, turns, type } = startAssistant({ 'conversation.persistPartial': () => isStopped.promise })
    type('old words')
    await vi.waitFor(() => expect(turns).toHaveLength(1))
    void repeat(store, store.conversation?.messages[0]?.id ?? '')
    await vi.waitFor(() => expect(store.isAnswering).toBe(false))
    const tool = { id: 'draw', source: 'builtin', action: 'prompt', name: '', icon: '', prompt: '' } as const
    store.selectedAiTool = tool
    isStopped.resolve(null)
    await vi.waitFor(() => expect(turns).toHaveLength(2))
    expect([turns[1]?.request.aiTool, store.selectedAiTool]).toEqual([undefined, tool])
  },
)

test.each([
  ['Hi\nand now?', 'and now?'],
  ['History of Rome', 'History of Rome'],
])('after an edit whose answer never arrived here, "%s" asks "%s"', async (typed, asked) => {
  const message = (id: string, role: string, text: string) => {
    return { id, role, parts: [{ type: 'text', text }], createdAt: new Date() }
  }
  let messages = [message('u-1', 'user', 'old')]
  const { store, turns, texts } = startAssistant({
    'conversation.get': () => ({ id: 'c', title: 'c', messages }),
  })
  await store.openConversation('c')
  void store.editUserMessage('u-1', 'Hi')
  await vi.waitFor(() => expect(turns).toHaveLength(1))
  const edited = turns[0]?.request.messages.at(-1)?.id ?? ''
  messages = [message(edited, 'user', 'Hi'), message('a-1', 'assistant', 'Hello')]
  turns[0]?.lose()
  await vi.waitFor(() => expect(store.input).toBe('Hi'))
  store.input = typed
  void store.onInputSubmit()
  await vi.waitFor(() => expect(turns).toHaveLength(2))
  expect(texts()).toEqual(['Hi', 'Hello', asked])
})

test('words that replace a question stand in the composer, where an agent is chosen that could not take them', async () => {
  const { store, turns, texts, type } = startAssistant()
  type('old words')
  await vi.waitFor(() => expect(turns).toHaveLength(1))
  turns[0]?.end()
  await vi.waitFor(() => expect(store.isAnswering).toBe(false))
  store.selectedAgentRuntime.save('codex')
  await store.editUserMessage(store.conversation?.messages[0]?.id ?? '', 'new words')
  expect(store.input).toBe('new words')
  expect(texts()).toEqual(['old words'])
})

test.each([
  ['a refusal', 'refused'],
  ['an empty answer', 'silent'],
])('%s of an edited question brings back what it was to replace', async (_, way) => {
  const { store, turns, texts, type } = startAssistant()
  type('old words')
  await vi.waitFor(() => expect(turns).toHaveLength(1))
  turns[0]?.say(say('the answer'))
  turns[0]?.end()
  await vi.waitFor(() => expect(texts()).toEqual(['old words', 'the answer']))
  void store.editUserMessage(store.conversation?.messages[0]?.id ?? '', 'new words')
  await vi.waitFor(() => expect(turns).toHaveLength(2))
  expect(texts()).toEqual(['new words'])
  if (way === 'refused') turns[1]?.say({ type: 'error', errorText: 'No credit' })
  turns[1]?.end()
  await vi.waitFor(() => expect(store.input).toBe('new words'))
  expect(texts()).toEqual(['old words', 'the answer'])
})

test('a refused question has no answer, also after a reload, and is asked again as it stands', async () => {
  const { store, turns, texts, type } = startAssistant()
  type('tell me')
  await vi.waitFor(() => expect(turns).toHaveLength(1))
  turns[0]?.say({ type: 'error', errorText: 'Try later' })
  turns[0]?.end()
  await vi.waitFor(() => expect(store.conversation?.isUnanswered).toBe(true))
  void store.regenerate()
  await vi.waitFor(() => expect(turns).toHaveLength(2))
  expect(store.conversation?.isUnanswered).toBe(false)
  expect(turns[1]?.request.messages).toMatchObject(turns[0]?.request.messages ?? [])
  expect(texts()).toEqual(['tell me'])
  await store.openConversation('stored')
  expect(store.conversation?.isUnanswered).toBe(true)
})

test('a question that the model refuses is in the service, and waits nowhere on the device', async () => {
  const { store, type } = startAssistant()
  const callProcedure = fetch
  const refusal = { error: 'ai_quota_exceeded', message: 'No credit' }
  vi.stubGlobal('fetch', async (address: string, init: RequestInit) =>
    address.endsWith('/api/chat')
      ? Response.json(refusal, { status: 429, headers: { 'x-conversation-id': 'refused' } })
      : callProcedure(address, init),
  )
  type('tell me')
  await vi.waitFor(() => expect(store.conversation?.isUnanswered).toBe(true))
  expect(store.conversation).toMatchObject({ id: 'refused', sentQuestions: [] })
})

test('a question whose model is gone returns to the composer, which names the one that would answer now', async () => {
  const { store, type } = startAssistant()
  const callProcedure = fetch
  const asked: unknown[] = []
  vi.stubGlobal('fetch', async (address: string, init: RequestInit) => {
    if (address.endsWith('/api/chat/models')) {
      return Response.json({ models: [{ id: 'usual', label: 'Usual', name: 'Usual' }] })
    }
    if (!address.endsWith('/api/chat')) return callProcedure(address, init)
    asked.push(JSON.parse(String(init.body)).modelId)
    return Response.json({ error: 'ai_model_not_found' }, { status: 404 })
  })
  store.selectedChatModel.save('gone')
  type('a secret')
  await vi.waitFor(() => expect(store.selectedChatModelOption.name).toBe('Usual'))
  expect([store.input, asked]).toEqual(['a secret', ['gone']])
})

test('a question that is too large returns to the composer with those that never arrived, and holds up no other', async () => {
  online.setValue(false)
  onTestFinished(() => online.setValue(true))
  const { store, type } = startAssistant()
  const callProcedure = fetch
  const asked: string[] = []
  vi.stubGlobal('fetch', async (address: string, init: RequestInit) => {
    if (!address.endsWith('/api/chat')) return callProcedure(address, init)
    asked.push(String(init.body))
    if (asked.length === 1) throw new TypeError('Failed to fetch')
    return Response.json({ error: 'too_large' }, { status: 413 })
  })
  type('with all pictures')
  await vi.waitFor(() => expect(store.conversation?.lastAnswer).toBe('cutOff'))
  type('with more')
  await vi.waitFor(() => expect(store.input).toBe('with all pictures\nwith more'))
  type('a short one')
  await vi.waitFor(() => expect(asked).toHaveLength(3))
  expect(asked[2]).not.toContain('pictures')
})

test('the model that has answered suggests the next questions', async () => {
  const { store, calls, turns, type } = startAssistant({ 'conversation.followups': () => ['And then?'] })
  store.selectedChatModel.save('at-home')
  type('a secret')
  await vi.waitFor(() => expect(turns).toHaveLength(1))
  turns[0]?.say(say('Hm'))
  turns[0]?.end()
  const suggested = () => store.conversation?.messages.at(-1)?.metadata.followups
  await vi.waitFor(() => expect(suggested()).toEqual(['And then?']))
  expect(calls).toContainEqual(['conversation.followups', { id: 'new-1', modelId: 'at-home' }])
})

test('a model that only thinks, or works, says so, and what it did stays', async () => {
  const { store, turns, type } = startAssistant()
  type('tell me')
  await vi.waitFor(() => expect(turns).toHaveLength(1))
  turns[0]?.say({ type: 'data-reasoning', data: 'Hm.' })
  turns[0]?.end()
  await vi.waitFor(() => expect(store.isAnswering).toBe(false))
  expect(store.conversation?.messages.at(-1)).toMatchObject({ content: '', metadata: { reasoning: 'Hm.' } })
})

test.each([
  { place: 'ends in the service', stored: 'At nine sharp', text: 'At nine sharp', lastAnswer: null },
  { place: 'is cut off there too', stored: 'At nine', text: 'At nine', lastAnswer: 'cutOff' },
  { place: 'is lost there', stored: '', text: 'At ni', lastAnswer: 'cutOff' },
])('an answer whose line falls silent, and which $place', async ({ stored, text, lastAnswer }) => {
  let reads = 0
  const { store, turns, texts, type } = startAssistant({
    'conversation.get': () => {
      if (reads++ === 0) throw new Error('The line is not back yet')
      const isRunning = reads === 2
      const parts = [{ type: 'text', text: isRunning ? 'At ni' : stored }]
      const messages = [...(turns[0]?.request.messages ?? []), { id: 'a-turn-1', role: 'assistant', parts }]
      return {
        id: 'new-1',
        messages: messages.map((message) => ({ ...message, createdAt: new Date() })),
        lastAnswer: isRunning ? 'running' : lastAnswer,
        runningTurnId: isRunning ? 'turn-1' : null,
      }
    },
  })
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] })
  type('when?')
  await vi.waitFor(() => expect(turns).toHaveLength(1))
  turns[0]?.say(say('At'))
  await vi.waitFor(() => expect(store.currentMessageResult.content).toBe('At'))
  await vi.advanceTimersByTimeAsync(22_000)
  await vi.waitFor(() => expect(store.currentMessageResult.content).toBe('At ni'))
  await vi.advanceTimersByTimeAsync(2000)
  vi.useRealTimers()
  await vi.waitFor(() => expect(store.isAnswering).toBe(false))
  expect(texts()).toEqual(['when?', text])
  expect(store.conversation?.lastAnswer).toBe(lastAnswer)
})
