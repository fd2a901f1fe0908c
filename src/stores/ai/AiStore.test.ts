import { expect, test, vi } from 'vitest'
import type { ChatRequest, ChatStreamEvent } from '../../contracts/ai/chat.ts'
import { sleep } from '../../platform/sleep.ts'
import * as agentRuns from '../../screens/agentRuns.ts'
import { event } from '../../transport/event.ts'
import { pageUser } from '../../transport/session/deviceOwner.ts'
import { fakeProcedures } from '../../transport/testProcedures.ts'
import { changeMessageDraft } from '../notes/messageDrafts.ts'
import { AiStore } from './AiStore.ts'

const conversation = (id: string, text: string) => ({
  id,
  title: id,
  messages: [{ id: 'u-1', role: 'user', parts: [{ type: 'text', text }], createdAt: new Date() }],
})

/** A service whose answers the test writes, one for each question. */
function startAssistant(procedures: Parameters<typeof fakeProcedures>[0] = {}) {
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
  const store = new AiStore()
  const texts = () => store.conversation?.messages.map(({ content }) => content)
  const type = (text: string) => {
    store.input = text
    void store.onInputSubmit()
  }
  return { store, calls, turns, texts, type }
}

const say = (delta: string): ChatStreamEvent => ({ type: 'text-delta', delta })

test('a question gets its answer, and names its conversation', async () => {
  const { store, turns, texts, type } = startAssistant()
  type('**Where** is the ferry?')
  await vi.waitFor(() => expect(turns).toHaveLength(1))
  expect(turns[0]?.request).toMatchObject({ messages: [{ role: 'user' }] })
  turns[0]?.say(say('At the '), say('harbour.'))
  await vi.waitFor(() => expect(store.currentMessageResult.content).toBe('At the harbour.'))
  expect(store.conversactionList.value).toMatchObject([{ id: 'new-1', title: 'Where is the ferry' }])
  turns[0]?.end()
  await vi.waitFor(() => expect(store.isAnswering).toBe(false))
  expect(texts()).toEqual(['**Where** is the ferry?', 'At the harbour.'])
  expect(store.currentConversationId).toBe('new-1')
})

test('an answer stays with its conversation, and shows again when the user returns', async () => {
  const { store, turns, texts, type } = startAssistant()
  type('first')
  await vi.waitFor(() => expect(store.currentConversationId).toBe('new-1'))
  type('and then?')
  await vi.waitFor(() => expect(store.queuedInput).toBe('and then?'))
  await store.openConversation('other')
  turns[0]?.say(say('unseen'))
  expect(store.isAnswering).toBe(false)
  expect(texts()).toEqual(['question of other'])

  await store.openConversation('new-1')
  await vi.waitFor(() => expect(store.currentMessageResult.content).toBe('unseen'))
  store.input = 'still typing'
  turns[0]?.end()
  await vi.waitFor(() => expect(turns).toHaveLength(2))
  expect(texts()).toEqual(['first', 'unseen', 'and then?'])
  expect(store.input).toBe('still typing')
})

test('a question waits for the conversation that was opened last', async () => {
  const slow = new Map([
    ['a', 30],
    ['b', 60],
  ])
  const { store, turns, texts, type } = startAssistant({
    'conversation.get': async (input) => {
      const { id } = input as { id: string }
      await new Promise((resolve) => setTimeout(resolve, slow.get(id)))
      return conversation(id, `question of ${id}`)
    },
  })
  void store.openConversation('a')
  void store.openConversation('b')
  type('for b')
  await vi.waitFor(() => expect(turns).toHaveLength(1))
  expect(turns[0]?.request.conversationId).toBe('b')
  expect(texts()).toEqual(['question of b', 'for b'])
})

test('a conversation that can’t be loaded holds up none that is opened meanwhile', async () => {
  const slow = Promise.withResolvers<void>()
  const { store, texts } = startAssistant({
    'conversation.get': async (input) => {
      const { id } = input as { id: string }
      if (id === 'other') return conversation(id, 'question of other')
      await slow.promise
      throw new Error('It took too long')
    },
  })
  const opening = store.openConversation('slow')
  void store.openConversation('other')
  slow.resolve()
  await opening
  expect(store.currentConversation.loading.value).toBe(false)
  expect(texts()).toEqual(['question of other'])
})

test('the questions of a conversation that was deleted elsewhere go into the composer of a new one', async () => {
  const { store, texts, type } = startAssistant()
  await store.openConversation('deleted')
  const answered = fetch
  vi.stubGlobal('fetch', async () => {
    throw new TypeError('Failed to fetch')
  })
  for (const text of ['first', 'second']) {
    type(text)
    await vi.waitFor(() => expect(texts()).toContain(text))
    await vi.waitFor(() => expect(store.isAnswering).toBe(false))
  }
  const refusal = { error: 'not_found', message: 'This conversation does not exist.' }
  const asked = Promise.withResolvers<void>()
  vi.stubGlobal('fetch', async (address: string, init?: RequestInit) => {
    if (!String(address).endsWith('/api/chat')) return answered(address, init)
    await asked.promise
    return Response.json(refusal, { status: 404 })
  })
  type('third')
  await vi.waitFor(() => expect(texts()).toContain('third'))
  store.input = 'still typing'
  asked.resolve()
  await vi.waitFor(() => expect(store.input).toBe('first\nsecond\nthird\nstill typing'))
  expect(store.currentConversationId).toBe('')
  expect(texts()).toEqual([])
})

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

test('a sign-out leaves nothing to the next user', async () => {
  const { store, turns, type } = startAssistant()
  type('my secret')
  await vi.waitFor(() => expect(turns).toHaveLength(1))
  store.clear()
  expect(store.conversation?.messages).toEqual([])
  expect(store.conversactionList.value).toEqual([])
})

test('questions that wait are sent as one, with their pictures and the settings of their own time', async () => {
  const { store, turns, texts, type } = startAssistant()
  const see = { supportsVision: true, supportsThinking: true }
  store.chatModels = ['a', 'b', 'c'].map((id) => ({ id, label: id, name: id, ...see }))
  type('first')
  await vi.waitFor(() => expect(turns).toHaveLength(1))
  for (const [text, model] of [
    ['second', 'a'],
    ['third', 'b'],
  ] as const) {
    store.selectChatModel(model)
    store.pendingChatImages = [{ id: text, name: `${text}.png`, mediaType: 'image/png', url: 'data:,' }]
    type(text)
    await vi.waitFor(() => expect(store.queuedInput).toContain(text))
  }
  store.selectChatModel('c')
  await store.openConversation('other')
  turns[0]?.end()
  await vi.waitFor(() => expect(turns).toHaveLength(2))
  expect(turns[1]?.request).toMatchObject({ conversationId: 'new-1', modelId: 'b' })
  const parts = turns[1]?.request.messages.at(-1)?.parts
  expect(parts).toMatchObject([
    { text: 'second\nthird' },
    { filename: 'second.png' },
    { filename: 'third.png' },
  ])
  expect(texts()).toEqual(['question of other'])
})

test('a picture that waits is sent to the model that can see it', async () => {
  const { store, turns, type } = startAssistant()
  store.chatModels = [true, false].map((supportsVision) => {
    const id = supportsVision ? 'seeing' : 'blind'
    return { id, label: id, name: id, supportsVision, supportsThinking: false }
  })
  type('first')
  await vi.waitFor(() => expect(turns).toHaveLength(1))
  store.selectChatModel('seeing')
  store.pendingChatImages = [{ id: 'a', name: 'a.png', mediaType: 'image/png', url: 'data:,' }]
  type('What is it?')
  await vi.waitFor(() => expect(store.queuedInput).toBe('What is it?'))
  store.selectChatModel('blind')
  type('And why?')
  turns[0]?.end()
  await vi.waitFor(() => expect(turns).toHaveLength(2))
  expect(turns[1]?.request.modelId).toBe('seeing')
  expect(turns[1]?.request.messages.at(-1)?.parts).toMatchObject([{ type: 'text' }, { filename: 'a.png' }])
})

test('a question that no agent could take waits in its conversation, for whoever opens that again', async () => {
  const { store, turns, type } = startAssistant()
  type('first')
  await vi.waitFor(() => expect(store.currentConversationId).toBe('new-1'))
  store.selectedAgentRuntime.save('codex')
  type('for the computer')
  await vi.waitFor(() => expect(store.queuedInput).toBe('for the computer'))
  await store.openConversation('other')
  store.input = 'for the other one'
  const agents = Promise.withResolvers<void>()
  vi.spyOn(agentRuns, 'loadAgentRuns').mockImplementation(() =>
    agents.promise.then(() => import('../../agents/runs/askAgent.ts')),
  )
  turns[0]?.end()
  await vi.waitFor(() => expect(agentRuns.loadAgentRuns).toHaveBeenCalled())
  expect(store.input).toBe('for the other one')
  store.input = ''
  await store.openConversation('new-1')
  agents.resolve()
  await vi.waitFor(() => expect(store.input).toBe('for the computer'), 10_000)
  expect(turns).toHaveLength(1)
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

test('a model that only thinks, or works, says so, and what it did stays', async () => {
  const { store, turns, type } = startAssistant()
  type('tell me')
  await vi.waitFor(() => expect(turns).toHaveLength(1))
  turns[0]?.say({ type: 'data-reasoning', data: 'Hm.' })
  turns[0]?.end()
  await vi.waitFor(() => expect(store.isAnswering).toBe(false))
  expect(store.conversation?.messages.at(-1)).toMatchObject({ content: '', metadata: { reasoning: 'Hm.' } })
})

test('a first question that never arrived returns to the composer when its conversation is left', async () => {
  const { store, turns, type } = startAssistant()
  const answered = fetch
  vi.stubGlobal('fetch', async () => {
    throw new TypeError('Failed to fetch')
  })
  type('Anybody there?')
  await vi.waitFor(() => expect(store.conversation?.messages).toHaveLength(1))
  await vi.waitFor(() => expect(store.isAnswering).toBe(false))
  vi.stubGlobal('fetch', answered)
  await store.openConversation('other')
  expect(store.input).toBe('Anybody there?')
  expect(turns).toHaveLength(0)
})

test('a question that is asked while the last answer is being stopped gets its own answer', async () => {
  const saving = Promise.withResolvers<null>()
  const { store, turns, texts, type } = startAssistant({
    'conversation.persistPartial': () => saving.promise,
  })
  type('first')
  await vi.waitFor(() => expect(turns).toHaveLength(1))
  turns[0]?.say(say('half'))
  await vi.waitFor(() => expect(store.currentMessageResult.content).toBe('half'))
  const repeated = store.regenerate()
  await vi.waitFor(() => expect(store.isAnswering).toBe(false))
  type('second')
  await vi.waitFor(() => expect(turns).toHaveLength(2))
  saving.resolve(null)
  await repeated
  turns[1]?.say(say('whole'))
  turns[1]?.end()
  await vi.waitFor(() => expect(store.isAnswering).toBe(false))
  expect(texts()).toEqual(['first', 'half', 'second', 'whole'])
  expect(turns).toHaveLength(2)
})

test('after a reload, the composer has the questions that were not sent, and no others', async () => {
  pageUser.set('ann')
  const listed = ['new-1', 'other'].map((id) => ({ id, createdAt: new Date(), updatedAt: new Date() }))
  const { store, turns, type } = startAssistant({ 'conversation.list': () => listed })
  type('first')
  await vi.waitFor(() => expect(store.currentConversationId).toBe('new-1'))
  type('second')
  await vi.waitFor(() => expect(store.queuedInput).toBe('second'))
  await store.openConversation('other')
  turns[0]?.end()
  await vi.waitFor(() => expect(turns).toHaveLength(2))
  type('third')
  await vi.waitFor(() => expect(turns).toHaveLength(3))
  type('fourth')
  await vi.waitFor(() => expect(store.queuedInput).toBe('fourth'))
  store.input = 'fif'

  const reloaded = new AiStore()
  expect(reloaded.input).toBe('fif')
  await reloaded.openConversation('new-1')
  expect(reloaded.input).toBe('fif')
  await reloaded.openConversation('other')
  expect(reloaded.input).toBe('fourth\nfif')
  pageUser.set('')
})

test('after a reload, the composer has a question that was sent and never arrived', async () => {
  pageUser.set('ann')
  const { store, type } = startAssistant()
  await store.openConversation('known')
  const answered = fetch
  vi.stubGlobal('fetch', async () => {
    throw new TypeError('Failed to fetch')
  })
  type('Anybody there?')
  await vi.waitFor(() => expect(store.conversation?.messages).toHaveLength(2))
  await vi.waitFor(() => expect(store.isAnswering).toBe(false))
  vi.stubGlobal('fetch', answered)

  const reloaded = new AiStore()
  expect(reloaded.input).toBe('')
  await reloaded.openConversation('known')
  expect(reloaded.input).toBe('Anybody there?')
  pageUser.set('')
})

test.each([
  { place: 'a page that stays open', isReloaded: false },
  { place: 'a reload', isReloaded: true },
])(
  'after $place, the composer has what was asked offline in a conversation that was deleted elsewhere',
  async ({ isReloaded }) => {
    pageUser.set('ann')
    const { store, type } = startAssistant()
    await store.openConversation('deleted')
    const answered = fetch
    vi.stubGlobal('fetch', () => Promise.reject(new TypeError('Failed to fetch')))
    type('Anybody there?')
    await vi.waitFor(() => expect(store.conversation?.messages).toHaveLength(2))
    await vi.waitFor(() => expect(store.isAnswering).toBe(false))
    store.newChat()
    vi.stubGlobal('fetch', answered)

    const shown = isReloaded ? new AiStore() : store
    shown.input = 'Still typing'
    if (!isReloaded) await store.conversactionList.resetAndCall()
    await vi.waitFor(() => expect(shown.input).toBe('Anybody there?\nStill typing'))
    expect(new AiStore().input, 'stored with the rest').toBe('Anybody there?\nStill typing')
    shown.input = ''
    pageUser.set('')
  },
)

test('a question that has arrived leaves the composer as soon as the service can be asked, also after two reloads', async () => {
  pageUser.set('ann')
  const { type } = startAssistant()
  const answered = fetch
  const sent: ChatRequest[] = []
  const lose = async (address: string, init: RequestInit = {}) => {
    if (String(address).endsWith('/api/chat')) sent.push(JSON.parse(String(init.body)))
    throw new TypeError('Failed to fetch')
  }
  vi.stubGlobal('fetch', lose)
  vi.spyOn(console, 'warn').mockReturnValue()
  type('Anybody there?')
  await vi.waitFor(() => expect(sent).toHaveLength(1))
  for (const _reload of [1, 2]) expect(new AiStore().input).toBe('Anybody there?')

  vi.stubGlobal('fetch', answered)
  const time = new Date()
  fakeProcedures({
    'conversation.list': () => [{ id: 'unnamed', createdAt: time, updatedAt: time }],
    'conversation.get': () => ({ id: 'unnamed', messages: sent[0]?.messages }),
  })
  const reloaded = new AiStore()
  reloaded.input += '\nAnd here?'
  await vi.waitFor(() => expect(reloaded.input).toBe('And here?'))
  pageUser.set('')
})

test('a question that may have arrived waits for its writer if the session ends before the service can be asked', async () => {
  pageUser.set('ann')
  vi.stubGlobal('fetch', () => Promise.reject(new TypeError('Failed to fetch')))
  vi.spyOn(console, 'warn').mockReturnValue()
  const questions = [{ id: 'q', content: 'Anybody there?', sentAt: Date.now() }]
  changeMessageDraft('assistant', { content: 'Anybody there?', questions })
  const store = new AiStore()
  event.emit('user:signout')
  expect(store.input).toBe('')
  // Until the service is asked again.
  await sleep(600)
  const reloaded = new AiStore()
  expect(reloaded.input).toBe('Anybody there?')
  reloaded.input = ''
  pageUser.set('')
})

test('the words of an edit whose answer was lost are not in the composer too after a reload', async () => {
  pageUser.set('ann')
  const { store, turns, type, texts } = startAssistant()
  type('old words')
  await vi.waitFor(() => expect(turns).toHaveLength(1))
  turns[0]?.say(say('the answer'))
  turns[0]?.end()
  await vi.waitFor(() => expect(texts()).toEqual(['old words', 'the answer']))
  void store.editUserMessage(store.conversation?.messages[0]?.id ?? '', 'new words')
  await vi.waitFor(() => expect(turns).toHaveLength(2))
  turns[1]?.lose()
  await vi.waitFor(() => expect(store.input).toBe('new words'))

  const time = new Date()
  fakeProcedures({
    'conversation.list': () => [{ id: 'new-1', createdAt: time, updatedAt: time }],
    'conversation.get': () => ({ id: 'new-1', messages: turns[1]?.request.messages }),
  })
  const reloaded = new AiStore()
  await vi.waitFor(() => expect(reloaded.input).toBe(''))
  pageUser.set('')
})

test.each([
  { place: 'ends in the service', stored: 'At nine sharp', text: 'At nine sharp', lastAnswer: null },
  { place: 'is cut off there too', stored: 'At nine', text: 'At nine', lastAnswer: 'cutOff' },
  { place: 'is lost there', stored: '', text: 'At ni', lastAnswer: 'cutOff' },
])('an answer whose line falls silent, and which $place', async ({ stored, text, lastAnswer }) => {
  let reads = 0
  const { store, turns, texts, type } = startAssistant({
    'conversation.get': () => {
      const isRunning = reads++ === 0
      const parts = [{ type: 'text', text: isRunning ? 'At ni' : stored }]
      const messages = [...(turns[0]?.request.messages ?? []), { id: 'a-turn-1', role: 'assistant', parts }]
      return {
        id: 'new-1',
        messages: messages.map((message) => ({ ...message, createdAt: new Date() })),
        lastAnswer: isRunning ? 'running' : lastAnswer,
      }
    },
  })
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] })
  type('when?')
  await vi.waitFor(() => expect(turns).toHaveLength(1))
  turns[0]?.say(say('At'))
  await vi.waitFor(() => expect(store.currentMessageResult.content).toBe('At'))
  await vi.advanceTimersByTimeAsync(20_000)
  await vi.waitFor(() => expect(store.currentMessageResult.content).toBe('At ni'))
  await vi.advanceTimersByTimeAsync(2000)
  vi.useRealTimers()
  await vi.waitFor(() => expect(store.isAnswering).toBe(false))
  expect(texts()).toEqual(['when?', text])
  expect(store.conversation?.lastAnswer).toBe(lastAnswer)
})

test('a conversation that is read again gets the questions of other devices, and keeps all that shows', async () => {
  const stored = (id: string, role: string, text: string) => ({
    ...{ id, role, createdAt: new Date() },
    parts: [{ type: 'text', text }],
  })
  let messages: unknown[] = []
  let reading = Promise.resolve()
  const { store, turns, texts, type } = startAssistant({
    'conversation.get': async () => {
      const answer = { ...conversation('new-1', ''), messages }
      await reading
      return answer
    },
  })
  const ask = async (question: string, answer: string) => {
    const count = turns.length
    type(question)
    await vi.waitFor(() => expect(turns).toHaveLength(count + 1))
    turns[count]?.say(say(answer))
    turns[count]?.end()
    await vi.waitFor(() => expect(texts()?.at(-1)).toBe(answer))
  }
  await ask('when?', 'At nine')
  const answer = store.conversation?.messages[1]

  const slow = Promise.withResolvers<void>()
  reading = slow.promise
  messages = [stored('u', 'user', 'when?')]
  const isRead = store.readAgain()
  await ask('where?', 'Here')
  slow.resolve()
  await isRead
  expect(texts()).toEqual(['when?', 'At nine', 'where?', 'Here'])

  // The service stores a growing answer with a delay.
  messages = [
    ...[stored('u', 'user', 'when?'), stored('a', 'assistant', 'At'), stored('v', 'user', 'where?')],
    ...[stored('b', 'assistant', 'Here'), stored('w', 'user', 'asked on the phone')],
  ]
  await store.readAgain()
  expect(texts()).toEqual(['when?', 'At nine', 'where?', 'Here', 'asked on the phone'])
  expect(store.conversation?.messages[1], 'not drawn anew').toBe(answer)
})
