import { type InfiniteData, QueryClient } from '@tanstack/react-query'
import { renderHook, waitFor } from '@testing-library/react'
import { beforeEach, expect, test, vi } from 'vitest'
import { toLegacyNote } from '../../contracts/notes/legacyNote.ts'
import type { Note, NoteListPage } from '../../contracts/notes/note.ts'
import { onTagsRefresh } from '../event.ts'
import { fakeProcedures } from '../testProcedures.ts'
import { providersOf } from '../testProviders.tsx'
import { useConvertNote, useNoteMutations, useTrashNote } from './noteMutations.ts'
import { buildOptimisticNote } from './optimisticNote.ts'

const feedKey = [['note', 'list'], { input: { limit: 20 }, type: 'infinite' }]
const trashKey = [['note', 'list'], { input: { limit: 20, trashed: true }, type: 'query' }]
const noteKey = [['note', 'get'], { input: { id: 'b' }, type: 'query' }]

const note = (id: string): Note => ({ ...buildOptimisticNote({ content: `Text of ${id}` }), id })

const useWrites = () => ({ ...useNoteMutations(), convert: useConvertNote(), trash: useTrashNote() })

/** A feed with a and b on one page and c on the next, a plain list of b, and b by itself. */
function openNotes() {
  const client = new QueryClient()
  const [a, b, c] = [note('a'), note('b'), note('c')]
  client.setQueryData(feedKey, { pages: [{ items: [a, b] }, { items: [c] }], pageParams: [] })
  client.setQueryData(trashKey, { items: [b] })
  client.setQueryData(noteKey, b)

  const { result } = renderHook(useWrites, { wrapper: providersOf(client) })
  const shown = () => ({
    feed: client.getQueryData<InfiniteData<NoteListPage>>(feedKey)?.pages.map(({ items }) => items),
    trash: client.getQueryData<NoteListPage>(trashKey)?.items,
    note: client.getQueryData<Note>(noteKey),
  })
  return { client, writes: result.current, shown }
}

type Notes = ReturnType<typeof openNotes>
type Writes = Notes['writes']

async function pinFirst({ writes, shown }: Notes) {
  writes.update.mutate({ id: 'a', baseVersion: 0, isTop: true })
  await waitFor(() => expect(shown().feed?.flat()).toContainEqual(expect.objectContaining({ isTop: true })))
}

beforeEach(() => {
  vi.useFakeTimers({ toFake: ['Date'], now: 0 })
  return () => vi.useRealTimers()
})

test.each<{ procedure: string; write: (writes: Writes) => Promise<unknown>; shows: object }>([
  {
    procedure: 'create',
    write: ({ create }) => create.mutateAsync({ content: 'New' }),
    shows: {
      feed: [[{ content: 'New' }, { id: 'a' }, { id: 'b' }], [{ id: 'c' }]],
      trash: [{ content: 'New' }, {}],
    },
  },
  {
    procedure: 'update',
    write: ({ update }) => update.mutateAsync({ id: 'b', baseVersion: 1, content: 'New' }),
    shows: {
      feed: [[{ id: 'a' }, { content: 'New' }], [{}]],
      trash: [{ content: 'New' }],
      note: { content: 'New' },
    },
  },
  {
    procedure: 'update',
    write: ({ update }) => update.mutateAsync({ id: 'b', baseVersion: 1, trashed: true }),
    shows: { feed: [[{ id: 'a' }], [{ id: 'c' }]], trash: [], note: { trashed: true } },
  },
  {
    procedure: 'convert',
    write: ({ convert }) => convert.mutateAsync({ id: 'b', toType: 'NOTE' }),
    shows: {
      feed: [[{}, { type: 'NOTE', title: null }], [{}]],
      trash: [{ type: 'NOTE' }],
      note: { type: 'NOTE' },
    },
  },
  {
    procedure: 'trash',
    write: ({ trash }) => trash.mutateAsync({ id: 'b' }),
    shows: { feed: [[{ id: 'a' }], [{ id: 'c' }]], trash: [], note: { trashed: false } },
  },
])('a failed $procedure rolls back its own change, and no later one', async ({ procedure, write, shows }) => {
  const refused = Promise.withResolvers<Note>()
  const unanswered = new Promise<Note>(() => {})
  fakeProcedures({
    'note.update': () => unanswered,
    [`note.${procedure}`]: ({ id }: { id?: string }) => (id === 'a' ? unanswered : refused.promise),
  })
  const notes = openNotes()
  const call = write(notes.writes)
  await waitFor(() => expect(notes.shown()).toMatchObject(shows))
  await pinFirst(notes)
  refused.reject(new Error('No room'))
  await expect(call).rejects.toThrow('No room')

  const untouched = openNotes()
  await pinFirst(untouched)
  expect(notes.shown()).toEqual(untouched.shown())
})

test('a new note can be deleted before it has arrived', async () => {
  const arrival = Promise.withResolvers<Note>()
  const calls = fakeProcedures({ 'note.create': () => arrival.promise, 'note.trash': () => null })
  const { writes, shown } = openNotes()
  const creation = writes.create.mutateAsync({ id: 'new', content: 'New' })
  await waitFor(() => expect(shown().feed?.[0]?.[0]).toMatchObject({ id: 'new' }))
  const deletion = writes.trash.mutateAsync({ id: 'new' })
  await waitFor(() => expect(shown().feed?.flat()).toHaveLength(3))
  arrival.resolve(note('new'))
  await Promise.all([creation, deletion])
  expect(calls.map(([procedure]) => procedure)).toEqual(['note.create', 'note.trash'])
  expect(shown().feed?.flat()).toHaveLength(3)
})

test('a saved text is shown in the hub, where other notes stay as they are', async () => {
  fakeProcedures({ 'note.update': () => ({ ...note('own'), content: '- [x] Tea' }) })
  const { client, writes } = openNotes()
  const [own, other] = ['own', 'other'].map((id) => toLegacyNote({ ...note(id), content: '- [ ] Tea' }))
  const key = ['hub-notes', ['']]
  client.setQueryData(key, { pages: [{ notes: [own, other] }], pageParams: [] })
  await writes.update.mutateAsync({ id: 'own', baseVersion: 1, content: '- [x] Tea' })
  expect(client.getQueryData(key)).toMatchObject({ pages: [{ notes: [{ content: '- [x] Tea' }, other] }] })
})

test('a saved note has its id, its place and its short text before the lists are refetched', async () => {
  const calls = fakeProcedures({ 'note.create': () => note('new') })
  const { client, writes, shown } = openNotes()
  const refreshed = vi.fn()
  const unsubscribe = onTagsRefresh(refreshed)
  const input = { content: 'Long text', optimisticContent: 'Long', deferInvalidation: true }
  await writes.create.mutateAsync(input)
  expect(calls).toEqual([['note.create', { ...input, id: expect.any(String) }]])
  expect(shown()).toMatchObject({
    feed: [[{ id: 'new', content: 'Long' }, {}, {}], [{}]],
    trash: [{ id: 'b' }],
  })
  expect(client.getQueryState(feedKey)?.isInvalidated).toBe(false)
  expect(refreshed).not.toHaveBeenCalled()

  await writes.create.mutateAsync({ content: 'Next' })
  expect(client.getQueryState(feedKey)?.isInvalidated).toBe(true)
  expect(refreshed).toHaveBeenCalledOnce()
  unsubscribe()
})
