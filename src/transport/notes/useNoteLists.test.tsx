import { focusManager, QueryClient } from '@tanstack/react-query'
import { act, renderHook, waitFor } from '@testing-library/react'
import { expect, test, vi } from 'vitest'
import { createApiClient } from '../api.tsx'
import { queryClient } from '../queryClient.ts'
import { pageUser } from '../session/deviceOwner.ts'
import { fakeProcedures } from '../testProcedures.ts'
import { providersOf } from '../testProviders.tsx'
import { prependToNoteLists } from './cachedNoteLists.ts'
import { prefetchNotes, rememberList } from './notePrefetch.ts'
import { buildOptimisticNote } from './optimisticNote.ts'
import { othersInterval, useFetchNoteList, useInfiniteNoteList, useNoteList } from './useNoteLists.ts'

const wrapper = providersOf(queryClient)
const note = (content: string) => buildOptimisticNote({ content })
const contentsOf = (notes?: { content: string }[]) => notes?.map(({ content }) => content)

test('the feed loads up to its last page, and refetches on window focus', async () => {
  const calls = fakeProcedures({
    'note.list': ({ cursor }: { cursor?: string }) =>
      cursor ? { items: [note('Older')], nextCursor: null } : { items: [note('Newer')], nextCursor: 'older' },
  })
  const { result } = renderHook(
    () => ({ feed: useInfiniteNoteList({ archived: true }), page: useNoteList() }),
    {
      wrapper,
    },
  )
  const shown = () => contentsOf(result.current.feed.data?.pages.flatMap(({ items }) => items))
  await waitFor(() => expect(shown()).toEqual(['Newer']))
  await act(() => result.current.feed.fetchNextPage())
  await waitFor(() => expect(shown()).toEqual(['Newer', 'Older']))
  expect(result.current.feed.hasNextPage).toBe(false)

  const before = calls.length
  act(() => {
    focusManager.setFocused(false)
    focusManager.setFocused(true)
  })
  await waitFor(() =>
    expect(calls.slice(before)).toMatchObject([
      ['note.list', { archived: true, limit: 20 }],
      ['note.list', { archived: true, limit: 20, cursor: 'older' }],
    ]),
  )
})

test('a list in view shows what others have changed', async () => {
  let content = '- [ ] Milk'
  fakeProcedures({ 'note.list': () => ({ items: [note(content)], nextCursor: null }) })
  vi.useFakeTimers({ shouldAdvanceTime: true })
  const { result } = renderHook(() => useInfiniteNoteList({ tagPath: 'shopping' }), { wrapper })
  const shown = () => contentsOf(result.current.data?.pages.flatMap(({ items }) => items))
  await waitFor(() => expect(shown()).toEqual(['- [ ] Milk']))
  content = '- [x] Milk'
  await act(() => vi.advanceTimersByTimeAsync(othersInterval))
  await waitFor(() => expect(shown()).toEqual(['- [x] Milk']))
  vi.useRealTimers()
})

test('a fresh list is not fetched again', async () => {
  const calls = fakeProcedures({ 'note.list': () => ({ items: [note('First')] }) })
  const { result, rerender } = renderHook(() => useFetchNoteList({ limit: 100, sortBy: 'createdAt' }), {
    wrapper,
  })
  const fetchNotes = result.current
  await fetchNotes()
  rerender()
  expect(result.current).toBe(fetchNotes)
  expect(contentsOf((await fetchNotes()).items)).toEqual(['First'])
  expect(calls).toEqual([['note.list', { limit: 100, sortBy: 'createdAt' }]])
})

test('a new note creates the first page of an empty list', () => {
  const key = [['note', 'list'], { type: 'infinite' }]
  queryClient.setQueryData(key, { pages: [], pageParams: [] })
  prependToNoteLists(queryClient, [['note', 'list']], note('New'))
  expect(queryClient.getQueryData(key)).toMatchObject({ pages: [{ items: [{ content: 'New' }] }] })
})

test.each([
  { who: 'the user who saw the list', userId: 'ann', loads: 1 },
  { who: 'nobody else', userId: 'ben', loads: 2 },
])('prefetched notes are used by $who', async ({ userId, loads }) => {
  const calls = fakeProcedures({ 'note.list': () => ({ items: [note('First')] }) })
  rememberList('ann', JSON.stringify({ limit: 20, archived: true }))
  prefetchNotes(createApiClient())
  pageUser.set(userId)
  const client = new QueryClient()
  const { result } = renderHook(() => useInfiniteNoteList({ archived: true }), {
    wrapper: providersOf(client),
  })
  await waitFor(() => expect(contentsOf(result.current.data?.pages[0]?.items)).toEqual(['First']))
  expect(calls).toHaveLength(loads)
  pageUser.set('')
})
