import { beforeEach, expect, test, vi } from 'vitest'
import type { ChatRequest } from '../../contracts/ai/chat.ts'
import { sleep } from '../../platform/sleep.ts'
import { event } from '../../transport/event.ts'
import { pageUser } from '../../transport/session/deviceOwner.ts'
import { fakeProcedures } from '../../transport/testProcedures.ts'
import { online } from '../state/online.ts'
import { addMessages, changeMessageDraft } from '../unsent/messageDrafts.ts'
import { keepPicture } from '../unsent/questionPictures.ts'
import { AiStore } from './AiStore.ts'
import { say, startAssistant } from './testAssistant.ts'

beforeEach(() => {
  online.setValue(false)
  return () => online.setValue(true)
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

test('questions that return after their conversation was left are in their order', async () => {
  const { store, type } = startAssistant()
  const answer = Promise.withResolvers<Response>()
  vi.stubGlobal('fetch', () => Promise.reject(new TypeError('Failed to fetch')))
  type('first')
  await vi.waitFor(() => expect(store.conversation?.isUnanswered).toBe(true))
  vi.stubGlobal('fetch', () => answer.promise)
  type('second')
  await vi.waitFor(() => expect(store.conversation?.messages).toHaveLength(2))
  store.newChat()
  answer.reject(new TypeError('Failed to fetch'))
  await vi.waitFor(() => expect(store.input).toBe('first\nsecond'))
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
  await reloaded.openConversation('other')
  expect(reloaded.input).toBe('fourth\nfif')
  await reloaded.openConversation('new-1')
  expect(reloaded.input).toBe('')
  pageUser.set('')
})

test('after a reload, a question is still for the agent that was chosen for it', () => {
  pageUser.set('ann')
  const { store } = startAssistant()
  store.selectedAgentRuntime.save('codex')
  store.input = 'Delete the old folder'
  const reloaded = new AiStore()
  expect(reloaded.input).toBe('Delete the old folder')
  expect(reloaded.selectedAgentRuntime.value).toBe('codex')
  reloaded.input = ''
  expect(new AiStore().selectedAgentRuntime.value).toBe('cloud')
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

test('after a reload, pictures and notes are beside their questions again, and leave with those that have arrived', async () => {
  pageUser.set('ann')
  const { store, type } = startAssistant()
  const attach = (name: string) => {
    const picture = { id: name, name, mediaType: 'image/png', url: `data:image/png,${name}` }
    keepPicture(picture, new File([], name))
    store.pendingChatImages = [...store.pendingChatImages, picture]
  }
  const attached = ({ referencesNotes, pendingChatImages }: AiStore) => [
    ...referencesNotes.map(({ title }) => title),
    ...pendingChatImages.map(({ name }) => name),
  ]
  let sent: ChatRequest | undefined
  vi.stubGlobal('fetch', async (address: string, init: RequestInit = {}) => {
    if (String(address).endsWith('/api/chat')) sent = JSON.parse(String(init.body))
    throw new TypeError('Failed to fetch')
  })
  vi.spyOn(console, 'warn').mockReturnValue()
  attach('harbour')
  store.referencesNotes = [{ id: 'n1', title: 'Plan', content: 'sow beans' }]
  type('Anybody there?')
  await vi.waitFor(() => expect(sent).toBeDefined())
  attach('garden')
  store.input = 'And here?'

  const reloaded = new AiStore()
  expect(reloaded.input).toBe('Anybody there?\nAnd here?')
  expect(attached(reloaded)).toEqual(['Plan', 'harbour', 'garden'])

  const time = new Date()
  fakeProcedures({
    'conversation.list': () => [{ id: 'unnamed', createdAt: time, updatedAt: time }],
    'conversation.get': () => ({ id: 'unnamed', messages: sent?.messages }),
  })
  await vi.waitFor(() => expect(reloaded.input).toBe('And here?'))
  expect(attached(reloaded)).toEqual(['garden'])
  reloaded.newChat()
  pageUser.set('')
})

test('a note stays with its question through a reload, however long it is, and the model reads what it says by then', async () => {
  pageUser.set('ann')
  const note = { id: 'n1', title: 'Plan', content: 'sow beans '.repeat(20_000) }
  const { store, turns } = startAssistant({ 'note.get': () => ({ ...note, content: 'sow peas' }) })
  store.referencesNotes = [note]
  store.input = 'What do I sow?'
  await vi.waitFor(() => expect(new AiStore().referencesNotes).toMatchObject([{ title: 'Plan' }]))
  const reloaded = new AiStore()
  void reloaded.onInputSubmit()
  await vi.waitFor(() => expect(turns).toHaveLength(1))
  expect(JSON.stringify(turns[0]?.request.messages)).toContain('sow peas')
  reloaded.newChat()
  pageUser.set('')
})

test('a question that has arrived leaves the composer again after its conversation was left without a connection', async () => {
  pageUser.set('ann')
  const { store, type } = startAssistant()
  let sent: ChatRequest | undefined
  vi.stubGlobal('fetch', async (address: string, init: RequestInit = {}) => {
    if (String(address).endsWith('/api/chat')) sent = JSON.parse(String(init.body))
    throw new TypeError('Failed to fetch')
  })
  vi.spyOn(console, 'warn').mockReturnValue()
  type('Anybody there?')
  await vi.waitFor(() => expect(store.conversation?.isUnanswered).toBe(true))
  store.newChat()
  expect(store.input).toBe('Anybody there?')

  const time = new Date()
  fakeProcedures({
    'conversation.list': () => [{ id: 'unnamed', createdAt: time, updatedAt: time }],
    'conversation.get': () => ({ id: 'unnamed', messages: sent?.messages }),
  })
  await vi.waitFor(() => expect(store.input).toBe(''))
  pageUser.set('')
})

test('new words that repeat a question are kept once that has arrived', async () => {
  pageUser.set('ann')
  const { store, type } = startAssistant()
  let sent: ChatRequest | undefined
  vi.stubGlobal('fetch', async (address: string, init: RequestInit = {}) => {
    if (String(address).endsWith('/api/chat')) sent ??= JSON.parse(String(init.body))
    throw new TypeError('Failed to fetch')
  })
  vi.spyOn(console, 'warn').mockReturnValue()
  type('When?')
  await vi.waitFor(() => expect(store.conversation?.isUnanswered).toBe(true))
  await store.editUserMessage(store.conversation?.messages[0]?.id ?? '', 'When?\nAnd where?')

  const time = new Date()
  fakeProcedures({
    'conversation.list': () => [{ id: 'unnamed', createdAt: time, updatedAt: time }],
    'conversation.get': () => ({ id: 'unnamed', messages: sent?.messages }),
  })
  await store.openConversation('unnamed')
  await vi.waitFor(() => expect(store.input).toBe('When?\nAnd where?'))
  store.input = ''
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

test('new words for a question outlast a reload, also while an answer is being stopped', async () => {
  pageUser.set('ann')
  const { store, type } = startAssistant({ 'conversation.persistPartial': () => new Promise(() => {}) })
  await store.openConversation('slow')
  type('tell me')
  await vi.waitFor(() => expect(store.isAnswering).toBe(true))
  void store.editUserMessage('u-1', 'new words')
  await vi.waitFor(() => expect(store.isAnswering).toBe(false))

  const reloaded = new AiStore()
  await reloaded.openConversation('slow')
  expect(reloaded.input).toContain('new words')
  reloaded.input = ''
  pageUser.set('')
})

test('a question of a closed window comes into the composer, also if its conversation is open by then', async () => {
  pageUser.set('ann')
  const { store } = startAssistant()
  await store.openConversation('both')
  const questions = [{ id: 'q', content: 'Anybody there?', sentAt: Date.now() }]
  addMessages([{ id: 'closed', field: 'question both', content: 'And here?', questions }])
  expect(store.input).toBe('Anybody there?\nAnd here?')
  store.input = ''
  pageUser.set('')
})
