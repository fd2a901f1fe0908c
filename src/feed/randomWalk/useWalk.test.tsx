import { QueryClient } from '@tanstack/react-query'
import { act, renderHook, waitFor } from '@testing-library/react'
import { expect, test } from 'vitest'
import { buildOptimisticNote } from '../../transport/notes/optimisticNote.ts'
import { fakeProcedures } from '../../transport/testProcedures.ts'
import { providersOf } from '../../transport/testProviders.tsx'
import { turnTo } from './deck.ts'
import { useAmbientNotes } from './useAmbientNotes.ts'
import { useWalk } from './useWalk.ts'

const notes = ['a', 'b', 'c'].map((id) => ({ ...buildOptimisticNote({ content: `Text ${id}` }), id }))
const walkWith = (answers: Parameters<typeof fakeProcedures>[0]) => {
  const calls = fakeProcedures(answers)
  const client = new QueryClient({ defaultOptions: { queries: { retry: false } } })
  return { calls, client, wrapper: providersOf(client) }
}

test('a range that fails to load leaves the deck and its range as they were', async () => {
  let isDown = true
  const { wrapper } = walkWith({
    'note.list'() {
      if (isDown) throw new Error('Too busy')
      return { items: notes }
    },
    'review.random'() {
      throw new Error('Too busy')
    },
  })
  const { result } = renderHook(() => useWalk(false), { wrapper })
  await waitFor(() => expect(result.current.hasFailed).toBe(true))
  expect(result.current.deck).toBeUndefined()

  isDown = false
  act(() => result.current.retry())
  await waitFor(() => expect(result.current.deck?.notes).toHaveLength(3))
  const { deck } = result.current

  act(() => result.current.choose('year'))
  expect(result.current.deck).toBeUndefined()
  await waitFor(() => expect(result.current.deck).toBe(deck))
  expect(result.current.range).toBe('auto')
})

test('a later answer for the same range does not shuffle again', async () => {
  const items = [...notes]
  const { client, wrapper } = walkWith({ 'note.list': () => ({ items }) })
  const { result } = renderHook(() => useWalk(false), { wrapper })
  await waitFor(() => expect(result.current.deck).toBeDefined())
  const order = () => result.current.deck?.notes.map(({ id }) => id)
  const before = order()
  items[0] = { ...notes[0], ...buildOptimisticNote({ content: 'Edited' }), id: 'a' }
  items.reverse()
  await act(() => client.invalidateQueries())
  await waitFor(() => expect(result.current.deck?.notes.find(({ id }) => id === 'a')?.content).toBe('Edited'))
  expect(order()).toEqual(before)
})

test('notes that the cache lacked join the deck when the service answers', async () => {
  const answers = [[], notes.slice(0, 1), notes]
  const { client, wrapper } = walkWith({ 'note.list': () => ({ items: answers.shift() ?? notes }) })
  const before = renderHook(() => useWalk(false), { wrapper })
  await waitFor(() => expect(before.result.current.deck?.notes).toHaveLength(0))
  before.unmount()

  for (const count of [1, 3]) {
    await client.invalidateQueries({ refetchType: 'none' })
    const { result, unmount } = renderHook(() => useWalk(false), { wrapper })
    await waitFor(() => expect(result.current.deck?.notes).toHaveLength(count))
    expect(result.current.deck?.notes[0]?.id).toBe('a')
    unmount()
  }
})

test('a card from outside the range shows what is changed in it', async () => {
  const old = { ...buildOptimisticNote({ content: 'Years ago' }), id: 'old' }
  let latest = old
  const { client, wrapper } = walkWith({ 'note.list': () => ({ items: notes }), 'note.get': () => latest })
  const { result } = renderHook(() => useWalk(false), { wrapper })
  await waitFor(() => expect(result.current.deck).toBeDefined())
  act(() => result.current.setDeck((deck) => turnTo(deck, old)))
  latest = { ...old, content: 'Edited' }
  await act(() => client.invalidateQueries())
  await waitFor(() => expect(result.current.deck?.notes.at(-1)?.content).toBe('Edited'))
})

test('notes with a similar meaning float around a card, and stay where the next one has no text', async () => {
  const [first, second] = notes
  const { calls, wrapper } = walkWith({
    'search.related': () => ({ mode: 'embedding', items: [first, second] }),
  })
  const { result, rerender } = renderHook(({ current }) => useAmbientNotes(current, notes), {
    wrapper,
    initialProps: { current: first },
  })
  await waitFor(() => expect(result.current.isRelated).toBe(true))
  expect(result.current.notes.map(({ id }) => id)).toEqual(['b'])
  expect(calls).toEqual([['search.related', { query: 'Text a', mode: 'ai', limit: 7 }]])

  rerender({ current: { ...buildOptimisticNote({ content: ' ' }), id: 'blank' } })
  expect(result.current.notes.map(({ id }) => id)).toEqual(['b'])
  expect(calls).toHaveLength(1)
})

test.each(['all', 'auto', 'year'] as const)(
  'the range "%s" leads through all of its time, also past the newest notes',
  async (range) => {
    const years = ['2016', '2019', '2024'].map((year) => {
      const createdAt = new Date(`${year}-05-01`)
      return { ...buildOptimisticNote({ content: year }), id: year, createdAt }
    })
    const { wrapper } = walkWith({
      'note.list': () => ({ items: years.slice(2) }),
      'note.get': ({ id }: { id: string }) => years.find((note) => note.id === id),
      'review.random': () => years,
    })
    const { result } = renderHook(() => useWalk(false), { wrapper })
    act(() => result.current.choose(range))
    await waitFor(() => expect(result.current.deck?.notes).toHaveLength(3))
  },
)
