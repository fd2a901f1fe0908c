/*
 * Runs indexing and search by meaning end to end, through HTTP calls to a started service and a
 * local model server that answers with demoVector. A test signs up a user with notes, binds a
 * model, which sets off indexing in the background, and polls the status before it searches. The
 * tests share one service and the variables texts, pause and failure. Texts only grows, so tests
 * compare its length with an earlier one, and whoever sets pause or failure has to reset it for
 * the next test.
 */
import { setTimeout } from 'node:timers/promises'
import { expect, test } from 'vitest'
import type { AiOverview } from '../../../src/contracts/ai/models.ts'
import type { Note, RelatedNotes } from '../../../src/contracts/notes/note.ts'
import type { NoteIndexStatus } from '../../../src/contracts/notes/noteIndexStatus.ts'
import { startService, type Visitor } from '../../testService.ts'
import { demoVector } from '../models/demo/demoVector.ts'
import { refuse, startModelServer } from '../testModelServer.ts'

const service = await startService()

/** What the stand-in was asked to read, and how it fails. */
const texts: string[] = []
/**
 * Milliseconds before vectors are returned, which lets a test act while a batch is still under
 * way.
 */
let pause = 0
/**
 * Without "when", each request that holds a text is refused. With it, one matching text refuses
 * the whole request, including the texts beside it.
 */
let failure: { status: number; when?: (text: string) => boolean } | undefined

/**
 * Serves both models: a body with documents is a request to rerank, anything else asks for
 * vectors.
 */
const provider = await startModelServer(async (request, response) => {
  const { input = [], documents } = request as { input?: string[]; documents?: string[] }
  const answer = (body: object) =>
    response.writeHead(200, { 'content-type': 'application/json' }).end(JSON.stringify(body))
  if (documents) {
    // The longest text first.
    return answer({ results: documents.map(({ length }, index) => ({ index, relevance_score: length })) })
  }
  // Comes before the texts are recorded, so refused ones never count as sent.
  if (failure && input.some(failure.when ?? (() => true))) return refuse(response, failure.status, 'No')
  // Recorded before the pause, so that tests see a batch while its answer is still open.
  texts.push(...input)
  await setTimeout(pause)
  answer({ data: input.map((text, index) => ({ index, embedding: demoVector(text) })) })
}, [])

/**
 * For changes, which go by POST. An error comes back as its message instead of being thrown, so a
 * failed step shows only if the result is checked.
 */
async function call(visitor: Visitor, procedure: string, json: object = {}) {
  const answer = await (await visitor.post(`/trpc/${procedure}`, { json })).json()
  return answer.error ? answer.error.json.message : answer.result.data.json
}

/**
 * For queries, which go by GET. Here too an error returns its message, whatever type was asked
 * for.
 */
async function ask<Answer>(visitor: Visitor, procedure: string, json?: object): Promise<Answer> {
  const input = json ? `?input=${encodeURIComponent(JSON.stringify({ json }))}` : ''
  const answer = await (await visitor.fetch(`/trpc/${procedure}${input}`)).json()
  return answer.error ? answer.error.json.message : answer.result.data.json
}

/** A new user with these notes, whose "embedding" is bound to the stand-in. */
async function signUp(name: string, notes: string[]) {
  // The name becomes the address of the account, so each sign-up in this file takes a different
  // one.
  const user = await service.visitor().signUp(`${name}@example.com`)
  for (const content of notes) await call(user, 'note.create', { content, type: 'QUENZ' })
  const key = { provider: 'custom', name: 'Mine', key: 'good', baseURL: provider.baseURL }
  const overview: AiOverview = await call(user, 'aiKey.upsert', key)
  const connectionId = overview.connections[0]?.id
  // Left to the test, which may first change settings or wants no model at all.
  const bind = (feature: 'embedding' | 'rerank') =>
    call(user, 'aiKey.setDiscoveredModel', {
      feature,
      connectionId,
      modelKey: feature,
      name: feature,
      capabilities: { [feature]: true },
    })
  return { user, bind }
}

const status = (user: Visitor) => ask<NoteIndexStatus>(user, 'noteIndex.status')

const whenIndexed = (user: Visitor) =>
  expect
    .poll(async () => {
      const { indexed, total } = await status(user)
      // Without an index the status is 0 of 0, which would otherwise pass as complete.
      return total > 0 && indexed === total
    })
    .toBe(true)

const search = (user: Visitor, query: string) =>
  ask<{ items: Note[] } | string>(user, 'search.notes', { query, mode: 'ai' })

const found = async (user: Visitor, query: string) => {
  const answer = await search(user, query)
  return typeof answer === 'string' ? answer : answer.items.map(({ content }) => content)
}

test('finds notes by words that they don’t hold, and follows every change', async () => {
  const { user, bind } = await signUp('ada', ['My **car** needs new tyres', 'Soup with beans'])
  await bind('embedding')
  await whenIndexed(user)
  expect(await found(user, 'automobile')).toEqual(['My **car** needs new tyres'])

  const [note] = (await ask<{ items: Note[] }>(user, 'search.notes', { query: 'soup' })).items
  // The status compares versions, so the wait below lasts until the new text has been indexed.
  await call(user, 'note.update', { id: note?.id, baseVersion: 1, content: 'A vehicle for the weekend' })
  await whenIndexed(user)
  expect(await found(user, 'automobile')).toHaveLength(2)
  // Nothing to wait for: the search itself leaves out the trash, and the stored pieces stay for
  // when the note is restored.
  await call(user, 'note.trash', { id: note?.id })
  expect(await found(user, 'automobile')).toHaveLength(1)
  await call(user, 'note.restore', { id: note?.id })
  expect(await found(user, 'automobile')).toHaveLength(2)
})

test('finds what is like a note without another request', async () => {
  const { user, bind } = await signUp('bea', ['A puppy in the garden', 'Walk the dog', 'Taxes'])
  await bind('embedding')
  await whenIndexed(user)
  const before = texts.length
  const related = await ask<RelatedNotes>(user, 'search.related', { query: 'Walk the dog', mode: 'ai' })
  // The arrays must have the same length, so this also checks that "Taxes" is too unlike to be
  // listed.
  expect(related).toMatchObject({
    mode: 'embedding',
    items: [{ content: 'Walk the dog' }, { content: 'A puppy in the garden' }],
  })
  expect(texts.length).toBe(before)

  // The beginning of somebody else's note finds one's own notes only.
  const eve = await signUp('bob', ['My dog'])
  await eve.bind('embedding')
  await whenIndexed(eve.user)
  // The stored beginning belongs to another user, so this text is sent to the model like any other
  // query.
  const own = await ask<RelatedNotes>(eve.user, 'search.related', { query: 'Walk the dog', mode: 'ai' })
  expect(own.items.map(({ content }) => content)).toEqual(['My dog'])
})

test('obeys the settings of the search', async () => {
  const { user, bind } = await signUp('cora', ['cat', 'cat and a mouse', 'cat, a mouse, a bird and a horse'])
  await bind('embedding')
  await whenIndexed(user)
  expect(await found(user, 'kitten')).toHaveLength(3)
  await bind('rerank')
  await call(user, 'config.set', { key: 'rerankEnabled', value: true })
  await call(user, 'config.set', { key: 'retrievalTopK', value: 2 })
  // The limit of 2 applies after reranking. Cut earlier, it could have dropped the longest note,
  // which the reranker puts first.
  expect(await found(user, 'kitten')).toEqual(['cat, a mouse, a bird and a horse', 'cat and a mouse'])
  await call(user, 'config.set', { key: 'retrievalMinScore', value: 0.99 })
  // A score of 0.99 allows a distance of at most 0.01 and is applied before reranking, so the
  // longer notes never reach the second model.
  expect(await found(user, 'kitten')).toEqual(['cat'])
})

test('sends nothing while it is off', async () => {
  const unbound = await signUp('dora', ['Nobody reads this'])
  const withoutAi = await signUp('dan', ['Nor this'])
  // Set before the model is bound, as indexing could otherwise start in between.
  await call(withoutAi.user, 'config.set', { key: 'aiEnabled', value: false })
  await withoutAi.bind('embedding')
  const withoutSearch = await signUp('don', ['Nor that'])
  await call(withoutSearch.user, 'config.set', { key: 'noteSemanticSearch', value: false })
  await withoutSearch.bind('embedding')

  const before = texts.length
  // Longer than the service waits before it looks for changes.
  await setTimeout(3000)
  for (const { user } of [unbound, withoutAi, withoutSearch]) {
    expect(await status(user)).toMatchObject({ enabled: false })
    expect(await ask(user, 'search.related', { query: 'this' })).toEqual({ mode: 'lexical', items: [] })
    expect(await search(user, 'this')).toBe('AI search has no model that its provider accepts.')
    expect(await call(user, 'noteIndex.reindex')).toEqual({ enqueued: false })
  }
  expect(texts.length).toBe(before)
}, 30_000)

test('sends nothing more once it is switched off', async () => {
  // More than the 32 notes of a batch, so that most are still unsent when the switch is turned.
  const notes = Array.from({ length: 100 }, (_, number) => `Private ${number}`)
  const { user, bind } = await signUp('hal', notes)
  const sent = () => texts.filter((text) => text.startsWith('Private')).length
  pause = 500
  await bind('embedding')
  await expect.poll(sent).toBeGreaterThan(0)
  await call(user, 'config.set', { key: 'aiEnabled', value: false })
  pause = 0
  const before = sent()
  // The open request ends within its 500 ms, so a next batch would show up in this time.
  await setTimeout(1000)
  expect(sent()).toBe(before)
}, 30_000)

test('goes on after a restart with what is left', async () => {
  const { user, bind } = await signUp(
    'gus',
    Array.from({ length: 100 }, (_, number) => `Note ${number}`),
  )
  const before = texts.length
  pause = 500
  await bind('embedding')
  await expect.poll(() => texts.length).toBeGreaterThan(before)
  // The first 32 texts have been received but their vectors not yet stored, hence at most 100 + 32
  // = 132 in the end.
  await service.restart()
  pause = 0
  await whenIndexed(user)
  // The batch that was on its way is sent twice.
  expect(texts.length - before).toBeLessThanOrEqual(132)
}, 30_000)

test('a failing provider fails the search, and a refusing one takes it away', async () => {
  const { user, bind } = await signUp('eve', ['A book'])
  await bind('embedding')
  await whenIndexed(user)
  failure = { status: 503 }
  expect(await search(user, 'book')).toBe('No')
  // Only a refusal is noted by the search, so after a 503 it is still offered.
  expect(await status(user)).toMatchObject({ enabled: true })
  failure = { status: 401 }
  expect(await search(user, 'book')).toBe('No')
  expect(await status(user)).toMatchObject({ enabled: false })
  expect(await ask(user, 'search.related', { query: 'A book' })).toEqual({ mode: 'lexical', items: [] })
  failure = undefined
  // Forgets the refusal, which opens the index again. The stored pieces can be found at once,
  // before they are read anew.
  await call(user, 'noteIndex.reindex')
  expect(await found(user, 'novel')).toEqual(['A book'])
})

test('halves what is too long, and gives up what is refused for good', async () => {
  // 120 × 5 + 3 = 603 characters: one piece for the index, yet over the 400 that are accepted
  // below, while each half fits.
  const long = `${'word '.repeat(120)}dog`
  const { user, bind } = await signUp('fay', [long, 'poison', 'A cat'])
  failure = { status: 400, when: (text) => text.length > 400 || text.includes('poison') }
  await bind('embedding')
  // Passes although "poison" gets no vector: its note is still entered as indexed, or it would be
  // sent again and again.
  await whenIndexed(user)
  failure = undefined
  // "dog" stands at the very end, so the second half must have been stored too.
  expect(await found(user, 'puppy')).toEqual([long])
  expect(await found(user, 'kitten')).toEqual(['A cat'])
})
