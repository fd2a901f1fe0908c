// @vitest-environment jsdom
import type { ServerResponse } from 'node:http'
import { setTimeout } from 'node:timers/promises'
import { afterAll, expect, test, vi } from 'vitest'
import type { ChatRequest } from '../../../src/contracts/ai/chat.ts'
import type { ConversationDetail } from '../../../src/contracts/ai/conversation.ts'
import { AiStore } from '../../../src/stores/ai/AiStore.ts'
import type { ChatMessage } from '../../../src/stores/ai/ChatMessage.ts'
import { online } from '../../../src/stores/state/online.ts'
import { messageDraft } from '../../../src/stores/unsent/messageDrafts.ts'
import { apiClient } from '../../../src/transport/apiClient.ts'
import { pageUser } from '../../../src/transport/session/deviceOwner.ts'
import { startService } from '../../testService.ts'
import { followupPrompt } from '../models/followupPrompt.ts'
import { chunk, refuse, startModelServer } from '../testModelServer.ts'

/** A failed run names its seed. `SEED=1 vitest run service/ai/chat/twoDevices.test.ts` plays the same again. */
const seed = Number(process.env.SEED || Math.floor(Math.random() * 1e9))
let random = seed

function below(limit: number): number {
  random = (Math.imul(random, 1664525) + 1013904223) >>> 0
  return Math.floor((random / 2 ** 32) * limit)
}

const oneOf = <Item>(items: readonly Item[]) => items[below(items.length)] as Item

/** Questions are words such as "q7", or "p7" on the other device. The answer to "q7" is "re:q7". */
const wordsIn = (text: string): string[] => text.match(/(?:re:)?[qp]\d+/g) ?? []
const wordsOf = (messages: readonly { content: string }[]) =>
  messages.flatMap(({ content }) => wordsIn(content))

const service = await startService()
const visitor = await service.visitor().signUp('ann@example.com')

/** The questions that wait for the provider, with all that it reads. */
const asked = new Map<string, { response: ServerResponse; read: string }>()
const provider = await startModelServer(({ messages }, response) => {
  const question = JSON.stringify(messages.findLast(({ role }) => role === 'user')?.content)
  if (question.includes(followupPrompt.slice(0, 20))) return refuse(response, 500, 'no suggestions')
  asked.set(wordsIn(question).at(-1) ?? '', { response, read: JSON.stringify(messages) })
})

const realFetch = fetch
/** Breaks the connection on which an answer comes. The service may not notice. */
let cut = (_isNoticed: boolean) => {}

vi.stubGlobal('fetch', async (address: string, init: RequestInit = {}) => {
  const url = new URL(address, window.location.href)
  if (url.origin !== window.location.origin) return realFetch(address, init)
  if (!online.value) throw new TypeError('Failed to fetch')
  const controller = new AbortController()
  init.signal?.addEventListener('abort', () => controller.abort(init.signal?.reason))
  const answer = visitor.fetch(url.pathname + url.search, { ...init, signal: controller.signal })
  if (url.pathname !== '/api/chat') return answer
  const broken = Promise.withResolvers<never>()
  broken.promise.catch(() => {})
  cut = (isNoticed) => {
    broken.reject(new TypeError('Failed to fetch'))
    if (isNoticed) controller.abort()
  }
  const response = await Promise.race([answer, broken.promise])
  const body = new ReadableStream<Uint8Array>({
    async start(stream) {
      broken.promise.catch((error) => stream.error(error))
      try {
        for await (const bytes of response.body ?? []) stream.enqueue(bytes)
        stream.close()
      } catch (error) {
        // A connection that is cut has failed already.
        await Promise.race([broken.promise, setTimeout(0)]).catch(() => {})
        stream.error(error)
      }
    },
  })
  return new Response(body, response)
})
afterAll(() => {
  vi.unstubAllGlobals()
  vi.restoreAllMocks()
  pageUser.set('')
})

const ways = [
  'answer',
  'refuse',
  'think, refuse',
  'work, refuse',
  'stop',
  'think, stop',
  'speak, stop',
  'break',
  'break unnoticed',
  'break, answer late',
  'speak, break',
  'offline',
] as const

type Way = (typeof ways)[number]

/** Answers a question whose connection broke long ago, unnoticed by the service. */
let answerLate = () => {}

/** Whether the answer began, so that an edited question has replaced the old one. */
const hasSpoken = (way: Way) => ['answer', 'speak, stop', 'break unnoticed', 'speak, break'].includes(way)

const until = (isSo: () => boolean | Promise<boolean>) =>
  vi.waitFor(async () => expect(await isSo()).toBe(true), { interval: 2, timeout: 20_000 })

/** What the provider has got of a question. */
async function arrival(word: string) {
  await until(() => asked.has(word))
  const turn = asked.get(word)
  asked.delete(word)
  if (!turn) throw new Error(`${word} has not reached the provider.`)
  return turn
}

/** Answers are stored a moment after they have ended. */
async function untilStored(answer: string) {
  await until(async () => {
    const [newest] = await apiClient.conversation.list.query()
    const { messages } = await apiClient.conversation.get.query({ id: newest?.id ?? '' })
    return JSON.stringify(messages).includes(`"${answer}"`)
  })
}

const answerTo = (word: string) => `${chunk({ content: `re:${word}` })}data: [DONE]\n\n`
const begin = (response: ServerResponse) => response.writeHead(200, { 'content-type': 'text/event-stream' })

/** Lets the provider and the connection do to a question what `way` says. */
async function play(store: AiStore, word: string, way: Way, response: ServerResponse) {
  const [beginning, end] = way.includes(', ') ? way.split(', ') : ['', way]
  if (way === 'break, answer late') {
    online.setValue(false)
    cut(false)
    answerLate = () => begin(response).end(answerTo(word))
    return
  }
  if (beginning === 'think') {
    begin(response).write(chunk({ reasoning: 'Hm' }))
    await until(() => store.currentMessageResult.reasoning !== '')
  } else if (beginning === 'speak') {
    begin(response).write(chunk({ content: `re:${word}` }))
    await until(() => store.currentMessageResult.content !== '')
  } else if (beginning === 'work') {
    const call = { index: 0, id: 'c', function: { name: 'find_notes', arguments: '{"query":"ferry"}' } }
    begin(response).end(chunk({ tool_calls: [call] }))
    response = (await arrival(word)).response
  }
  if (end === 'answer') begin(response).end(answerTo(word))
  else if (end === 'stop') await store.abortAiChat()
  else if (end === 'break') {
    online.setValue(beginning !== '')
    cut(true)
    // The answer goes on without its reader.
    if (beginning === 'speak') response.end()
  } else if (end === 'break unnoticed') {
    cut(false)
    begin(response).end(answerTo(word))
  } else if (response.headersSent) response.end('data: {"error":{"message":"No credit"}}\n\n')
  else refuse(response, 402, 'No credit')
}

/** A conversation on two devices, and what must be left of it. */
class Story {
  readonly store = new AiStore()
  readonly steps: string[] = []
  /** What somebody has written or read, and nobody replaced. */
  readonly kept = new Set<string>()
  readonly replaced = new Set<string>()
  /** Replaced, but sent before, too: there they may stay, or go when their writer asks again. */
  readonly unsure = new Set<string>()
  /** An edit whose words are in the composer again, with what it was to replace. */
  failed: { word: string; words: readonly string[]; isAnswered: boolean } | undefined
  /** What the other device shows. */
  elsewhere: ConversationDetail | undefined
  #count = 0

  get messages() {
    return this.store.conversation?.messages ?? []
  }

  /** Takes out questions and their answers, seen or not. */
  replace(words: readonly string[]) {
    for (const word of words.flatMap((word) => [word, `re:${word}`])) {
      this.kept.delete(word)
      this.replaced.add(word)
    }
  }

  write(words: readonly string[]) {
    for (const word of words) {
      this.replaced.delete(word)
      this.replaced.delete(`re:${word}`)
      this.unsure.delete(word)
      this.kept.add(word)
    }
  }

  async step() {
    // The millisecond in which a question is asked names it. People need longer for the next one.
    const before = Date.now()
    await until(() => Date.now() > before)
    const place = below(3) === 0 && this.store.currentConversationId
    if (place) return this.actElsewhere(place)
    const questions = this.messages.filter(({ role }) => role === 'user')
    const isEdit = questions.length > 0 && below(2) === 0
    const way = oneOf(ways)
    const word = `q${++this.#count}`
    if (isEdit) await this.edit(oneOf(questions), word, way)
    else await this.ask(word, way)
  }

  async ask(newWord: string, way: Way) {
    const { store, failed } = this
    const isSame = failed !== undefined && store.input === failed.word && below(2) === 0
    if (!isSame) store.input = [store.input, newWord].filter(Boolean).join('\n')
    const words = wordsIn(store.input)
    const word = words.at(-1) ?? ''
    this.steps.push(`send "${words.join(' ')}": ${way}`)
    const isAnswered = isSame && failed.isAnswered && !this.replaced.has(word)
    this.write(words)
    const send = () => store.onInputSubmit()
    if (!isAnswered) return this.follow(send, word, way, isSame ? failed.words : undefined)
    await Promise.race([send(), until(() => asked.has(word)).catch(() => {})])
    expect(asked.has(word), 'asked twice').toBe(false)
    expect(store.input).toBe('')
    this.failed = undefined
  }

  async edit(question: ChatMessage, word: string, way: Way) {
    const { store, messages } = this
    this.steps.push(`edit "${wordsOf([question]).join(' ')}" to "${word}": ${way}`)
    this.write([word])
    const words = wordsOf(messages.slice(messages.indexOf(question)))
    await this.follow(() => store.editUserMessage(question.id, word), word, way, words)
  }

  /** Sends a question, perhaps in the place of others, and plays what becomes of it. */
  async follow(send: () => Promise<void>, word: string, way: Way, edited?: readonly string[]) {
    const { store } = this
    this.failed = undefined
    online.setValue(way !== 'offline')
    let isOver = false
    const sent = send().finally(() => {
      isOver = true
    })
    if (online.value) {
      await until(() => asked.has(word) || isOver)
      // The edited question was replaced elsewhere meanwhile. The new words wait for their writer.
      if (isOver) return expect(wordsIn(store.input)).toContain(word)
      const { read, response } = await arrival(word)
      answerLate()
      answerLate = () => {}
      const unwanted = new Set([...this.replaced, ...(edited ?? [])])
      expect(
        wordsIn(read).filter((other) => unwanted.has(other)),
        'the model reads what was replaced',
      ).toEqual([])
      if (store.currentConversationId && below(4) === 0) await this.actElsewhere(store.currentConversationId)
      await play(store, word, way, response)
    }
    await sent
    online.setValue(true)

    const answer = `re:${word}`
    const hasAnswer = hasSpoken(way) && !this.replaced.has(answer)
    if (hasAnswer) await untilStored(answer)
    if (edited && (hasSpoken(way) || way.includes('stop'))) this.replace(edited)
    for (const shown of wordsOf(this.messages)) if (!this.replaced.has(shown)) this.kept.add(shown)
    if (!edited || !store.input.includes(word)) return
    // This device can learn of the answer once it knows the name of the conversation.
    this.failed = { word, words: edited, isAnswered: hasAnswer && store.currentConversationId !== '' }
  }

  async actElsewhere(id: string) {
    // Its window may be behind.
    if (below(2) === 0 || !this.elsewhere) this.elsewhere = await apiClient.conversation.get.query({ id })
    const { messages } = this.elsewhere
    const questions = messages.filter(({ role }) => role === 'user')
    const edited = below(2) === 0 && questions.length > 0 ? oneOf(questions) : undefined
    const shown = messages.slice(0, edited && messages.indexOf(edited))
    const later = messages.slice(shown.length)
    const word = `p${++this.#count}`
    const words = wordsIn(JSON.stringify(later.map(({ parts }) => parts)))
    this.steps.push(`elsewhere: send "${word}" in place of "${words.join(' ')}"`)
    const request: ChatRequest = {
      conversationId: id,
      messages: [
        ...shown.map(({ id, role, parts }) => ({ id, role, parts, isStored: true as const })),
        { id: `u-${word}-${id}`, role: 'user', parts: [{ type: 'text', text: word }] },
      ],
      ...(edited && { replaces: later.filter(({ role }) => role === 'user').map(({ id }) => id) }),
    }
    const sent = visitor.post('/api/chat', request)
    begin((await arrival(word)).response).end(answerTo(word))
    await (await sent).text()
    await untilStored(`re:${word}`)
    // Words that came back to their writer may have been sent again, in a question that was not seen here.
    const seen = new Set(messages.map(({ id }) => id))
    const stored = await apiClient.conversation.get.query({ id })
    const unseen = <Message extends { id: string }>(all: readonly Message[]) =>
      all.filter((message) => !seen.has(message.id))
    const partsOf = (all: ConversationDetail['messages']) => JSON.stringify(all.map(({ parts }) => parts))
    const sentAgain = [...wordsOf(unseen(this.messages)), ...wordsIn(partsOf(unseen(stored.messages)))]
    const gone = words.filter((other) => other.startsWith('re:') || !sentAgain.includes(other))
    const before = wordsIn(partsOf(shown))
    this.replace(gone.filter((other) => !before.includes(other)))
    for (const other of gone) if (before.includes(other)) this.unsure.add(other).add(`re:${other}`)
    this.write([word, `re:${word}`])
  }

  /** Reloads the page, and looks for what must be there. */
  async end(earlier: readonly string[]) {
    const list = await apiClient.conversation.list.query()
    const own = list.filter(({ id }) => !earlier.includes(id))
    expect(own.length, 'one conversation').toBeLessThanOrEqual(1)
    const before = wordsOf(this.messages)
    const store = new AiStore()
    if (own[0]) await store.openConversation(own[0].id)
    const after = wordsOf(store.conversation?.messages ?? [])
    const composer = wordsIn(store.input)
    this.steps.push(`before: ${before.join(' ')}`, `after: ${after.join(' ')} | ${composer.join(' ')}`)
    const lost = [...this.kept].filter(
      (word) => !after.includes(word) && !composer.includes(word) && !this.unsure.has(word),
    )
    expect(lost, 'lost').toEqual([])
    const revived = after.filter((word) => this.replaced.has(word))
    expect(revived, 'replaced, and there again').toEqual([])
    // Words that have returned to the composer may still stand where they were asked first: the last place counts.
    const inBoth = (words: readonly string[]) =>
      new Set(
        words
          .toReversed()
          .filter((word) => [before, after].every((all) => all.includes(word)) && !composer.includes(word)),
      )
    expect([...inBoth(after)], 'another order').toEqual([...inBoth(before)])
    // It still asks which questions have arrived, and would go on trying after the test.
    await until(() => !messageDraft('assistant').questions?.length)
    // A new conversation keeps what is written.
    store.input = ''
    store.newChat()
    return list.map(({ id }) => id)
  }
}

test(`a conversation on two devices loses only what its writer replaces (SEED=${seed})`, async () => {
  pageUser.set('ann')
  vi.spyOn(console, 'warn').mockImplementation(() => {})
  const { connections } = await apiClient.aiKey.upsert.mutate({
    provider: 'custom',
    key: 'secret',
    baseURL: provider.baseURL,
  })
  await apiClient.aiKey.upsertModel.mutate({
    connectionId: connections[0]?.id ?? '',
    modelKey: 'm',
    name: 'M',
    capabilities: { chat: true, tools: true, reasoning: true },
  })
  let earlier: readonly string[] = []
  for (let length = 3; length <= 10; length++) {
    const story = new Story()
    try {
      for (let step = 0; step < length; step++) await story.step()
      earlier = await story.end(earlier)
    } catch (cause) {
      throw new Error(`SEED=${seed}\n${story.steps.join('\n')}`, { cause })
    }
  }
})
