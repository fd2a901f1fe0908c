import { expect, onTestFinished, test, vi } from 'vitest'
import { sleep } from '../../platform/sleep.ts'
import * as agentRuns from '../../screens/agentRuns.ts'
import { event } from '../../transport/event.ts'
import { pageUser } from '../../transport/session/deviceOwner.ts'
import { RootStore } from '../RootStore.ts'
import { ToastPlugin } from '../toasts/Toast.ts'
import { userSettings } from '../user/userSettings.ts'
import { AiStore } from './AiStore.ts'
import { conversation, say, startAssistant } from './testAssistant.ts'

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

test('the conversation of the last visit loads as soon as it can, and makes way for a new one if it was deleted', async () => {
  let error: Error | undefined = new Error('Try again')
  const { store, texts } = startAssistant({
    'conversation.get': () => {
      if (error) throw error
      return conversation('last', 'question of last')
    },
  })
  await store.openConversation('last')
  expect(store.conversation).toBeUndefined()
  expect(store.hasLoadFailed, 'people would wait for ever').toBe(true)
  error = undefined
  await store.readAgain()
  expect(texts()).toEqual(['question of last'])

  error = new Error('It is gone', { cause: 'NOT_FOUND' })
  await store.openConversation('deleted')
  expect(store.isChatting).toBe(false)
  expect(store.conversation?.messages).toEqual([])
})

test('a question for a conversation that is still loading isn’t asked in the one opened since', async () => {
  const loading = Promise.withResolvers<void>()
  const { store, turns } = startAssistant({
    'conversation.get': async (input) => {
      const { id } = input as { id: string }
      if (id === 'slow') await loading.promise
      return conversation(id, `question of ${id}`)
    },
  })
  void store.openConversation('slow')
  store.input = 'for the slow one'
  const sending = store.onInputSubmit()
  void store.openConversation('other')
  loading.resolve()
  await sending
  expect(turns).toHaveLength(0)
  expect(store.input).toBe('for the slow one')
})

test('what people write on with after Enter, while their conversation loads, is not sent half-written', async () => {
  const loading = Promise.withResolvers<void>()
  const { store, turns, type } = startAssistant({
    'conversation.get': async () => {
      await loading.promise
      return conversation('slow', 'question of slow')
    },
  })
  void store.openConversation('slow')
  type('When does it leave?')
  store.input = 'When does it leave? And wh'
  loading.resolve()
  await vi.waitFor(() => expect(store.conversation).toBeDefined())
  await sleep(10)
  expect(turns).toHaveLength(0)
  type('When does it leave? And where?')
  await vi.waitFor(() => expect(turns).toHaveLength(1))
})

test('a tool that is chosen for a half-written question stays with it when a suggested one is asked', async () => {
  const { store, turns } = startAssistant()
  const tool = { id: 't', source: 'builtin', action: 'prompt', name: '', icon: '', prompt: '' } as const
  store.selectedAiTool = tool
  store.input = 'Wo ist'
  void store.sendSuggestion('And the next one?')
  await vi.waitFor(() => expect(turns).toHaveLength(1))
  expect(turns[0]?.request.aiTool).toBeUndefined()
  expect(store.selectedAiTool).toEqual(tool)
})

test('words whose connection broke aren’t asked in the conversation that was left while the service was asked for them', async () => {
  const isSettled = Promise.withResolvers<null>()
  const { store, turns } = startAssistant({ 'conversation.settleEdit': () => isSettled.promise })
  const callProcedure = fetch
  vi.stubGlobal('fetch', async (address: string, init: RequestInit) => {
    if (address.endsWith('/api/chat')) throw new TypeError('Failed to fetch')
    return callProcedure(address, init)
  })
  await store.openConversation('left')
  await store.editUserMessage('u-1', 'new words')
  vi.stubGlobal('fetch', callProcedure)
  const sending = store.onInputSubmit()
  await store.openConversation('other')
  store.input = 'for the other'
  isSettled.resolve(null)
  await sending
  expect(turns).toHaveLength(0)
  expect(store.input).toBe('for the other')
})

test('a question that is typed while the open conversation is being deleted stays in the composer', async () => {
  const { store } = startAssistant()
  await store.openConversation('old')
  store.input = 'the next question'
  store.forgetConversations(['old'])
  expect(store.currentConversationId).toBe('')
  expect(store.input).toBe('the next question')
})

test('deleted conversations come back with their half-written questions, and the open one opens', async () => {
  const { store } = startAssistant()
  await store.openConversation('a')
  store.input = 'half a quest'
  await store.openConversation('b')
  const putBack = store.forgetConversations(['a', 'b'])
  putBack()
  await vi.waitFor(() => expect(store.conversation?.id).toBe('b'))
  expect(store.input).toBe('')
  await store.openConversation('a')
  expect(store.input).toBe('half a quest')
})

test('a half-written question stays in the conversation in which others were brought back', async () => {
  const { store } = startAssistant()
  await store.openConversation('deleted')
  const putBack = store.forgetConversations(['deleted'])
  await store.openConversation('open')
  putBack()
  store.input = 'half a quest'
  await store.openConversation('other')
  await store.openConversation('open')
  expect(store.input).toBe('half a quest')
})

test('a written question outlasts a new conversation without its old tool, and a waiting one its removal', async () => {
  const { store, turns, type } = startAssistant()
  type('first')
  await vi.waitFor(() => expect(turns).toHaveLength(1))
  type('and then?')
  await vi.waitFor(() => expect(store.queuedInput).toBe('and then?'))
  store.cancelQueued()
  store.selectAiTool({ id: 'a', source: 'custom', action: 'prompt', name: 'Translate', icon: '', prompt: '' })
  store.enableWebSearch = true
  store.newChat()
  expect(store.conversation?.messages).toEqual([])
  expect(store).toMatchObject({ input: 'and then?', selectedAiTool: null, enableWebSearch: false })
})

test('a half-written question stays in its conversation', async () => {
  const { store } = startAssistant()
  store.input = 'for any'
  await store.openConversation('a')
  expect(store.input).toBe('for any')
  store.input = 'for a'
  await store.openConversation('b')
  expect(store.input).toBe('')
  store.input = 'for b'
  await store.openConversation('a')
  expect(store.input).toBe('for a')
})

test('a sign-out leaves nothing to the next user', async () => {
  const { store, turns, type } = startAssistant()
  type('my secret')
  await vi.waitFor(() => expect(turns).toHaveLength(1))
  store.clear()
  expect(store.conversation?.messages).toEqual([])
  expect(store.conversactionList.value).toEqual([])
})

test('the next user of a tab begins a new conversation, also if the last one never opened theirs since a reload', async () => {
  pageUser.set('ann')
  const { store } = startAssistant()
  await store.openConversation('known')
  expect(new AiStore().currentConversationId).toBe('known')
  pageUser.set('bob')
  expect(new AiStore().currentConversationId).toBe('')
  pageUser.set('')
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
  for (const tried of ['blind', 'seeing']) store.selectChatModel(tried)
  type('What is it?')
  await vi.waitFor(() => expect(store.queuedInput).toBe('What is it?'))
  store.selectChatModel('blind')
  type('And why?')
  turns[0]?.end()
  await vi.waitFor(() => expect(turns).toHaveLength(2))
  expect(turns[1]?.request.modelId).toBe('seeing')
  const withPicture = [{ type: 'text' }, { filename: 'a.png' }]
  expect(turns[1]?.request.messages.at(-1)?.parts).toMatchObject(withPicture)

  // It is in the conversation then, for the next model.
  turns[1]?.say(say('A ferry'))
  turns[1]?.end()
  await vi.waitFor(() => expect(store.isAnswering).toBe(false))
  store.pendingChatImages = [{ id: 'a', name: 'a.png', mediaType: 'image/png', url: 'data:,' }]
  type('Really?')
  await vi.waitFor(() => expect(turns).toHaveLength(3))
  expect(turns[2]?.request.modelId).toBe('blind')
  expect(turns[2]?.request.messages.at(-1)?.parts).toMatchObject(withPicture)
})

test('a question that no agent could take waits in its conversation until that is opened again', async () => {
  const { store, turns, type } = startAssistant()
  type('first')
  await vi.waitFor(() => expect(store.currentConversationId).toBe('new-1'))
  store.selectedAgentRuntime.save('codex')
  type('for the computer')
  await vi.waitFor(() => expect(store.queuedInput).toBe('for the computer'))
  await store.openConversation('other')
  store.input = 'for the other one'
  const agents = Promise.withResolvers<typeof import('../../agents/runs/askAgent.ts')>()
  vi.spyOn(agentRuns, 'loadAgentRuns').mockReturnValue(agents.promise)
  turns[0]?.end()
  await vi.waitFor(() => expect(agentRuns.loadAgentRuns).toHaveBeenCalled())
  expect(store.input).toBe('for the other one')
  store.input = ''
  await store.openConversation('new-1')
  agents.resolve(await import('../../agents/runs/askAgent.ts'))
  await vi.waitFor(() => expect(store.input).toBe('for the computer'))
  expect(turns).toHaveLength(1)
})

test('while AI is switched off, no agent gets a question', async () => {
  const { store, type } = startAssistant()
  userSettings.setValue({ aiEnabled: false })
  onTestFinished(() => userSettings.setValue(null))
  store.selectedAgentRuntime.save('codex')
  vi.spyOn(agentRuns, 'loadAgentRuns')
  vi.spyOn(RootStore.Get(ToastPlugin), 'error')
  type('for the computer')
  await vi.waitFor(() => expect(RootStore.Get(ToastPlugin).error).toHaveBeenCalled())
  expect(store.input).toBe('for the computer')
  expect(agentRuns.loadAgentRuns).not.toHaveBeenCalled()
})

test('who edits a question twice while its answer is being stopped sees the last words at once, and is asked no others', async () => {
  const saving = Promise.withResolvers<null>()
  const { store, turns, type } = startAssistant({ 'conversation.persistPartial': () => saving.promise })
  type('first')
  await vi.waitFor(() => expect(turns).toHaveLength(1))
  turns[0]?.say(say('half'))
  await vi.waitFor(() => expect(store.currentMessageResult.content).toBe('half'))
  const { conversation } = store
  const id = conversation?.messages[0]?.id ?? ''
  const shown = () => conversation?.shownMessages.map(({ content }) => content)
  const edited = store.editUserMessage(id, 'second')
  expect(shown()).toEqual(['second'])
  await vi.waitFor(() => expect(store.isAnswering).toBe(false))
  void store.editUserMessage(id, 'third')
  await vi.waitFor(() => expect(turns).toHaveLength(2))
  saving.resolve(null)
  await edited
  expect(shown()).toEqual(['third'])
  expect(store.input).toBe('')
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

  messages = [stored('x', 'user', 'when exactly?'), stored('c', 'assistant', 'At')]
  await store.readAgain()
  expect(texts(), 'edited on the phone').toEqual(['when exactly?', 'At'])
  expect(store.conversation?.title, 'the name that the service has').toBe('new-1')
})

test('the next user of the page gets the agent of their own computer, not the choice of the last one', () => {
  const store = new AiStore()
  store.selectRemoteAgentRuntime('codex')
  event.emit('user:signout')
  expect(store.selectedAgentRuntime.value).toBe('cloud')
  store.setRemoteAgentConnection({ deviceId: 'desk', online: true, runtimes: ['pi'], selectedRuntime: 'pi' })
  expect(store.selectedAgentRuntime.value).toBe('pi')
})
