import { QueryClient, QueryClientProvider } from '@tanstack/react-query'
import { act, cleanup, renderHook } from '@testing-library/react'
import type { ReactNode } from 'react'
import { MemoryRouter } from 'react-router'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { useFeedReady } from './useFeedReady.ts'

const queryKey = [['note', 'list'], { type: 'query' }]
let client: QueryClient

beforeEach(() => {
  vi.useFakeTimers()
  client = new QueryClient({ defaultOptions: { queries: { retry: false } } })
})

afterEach(() => {
  cleanup()
  vi.useRealTimers()
})

function renderFeedReady(path: string, delayMs?: number, onRender = () => {}) {
  const wrapper = ({ children }: { children: ReactNode }) => (
    <QueryClientProvider client={client}>
      <MemoryRouter initialEntries={[path]}>{children}</MemoryRouter>
    </QueryClientProvider>
  )
  return renderHook(
    () => {
      onRender()
      return useFeedReady(delayMs)
    },
    { wrapper },
  ).result
}

const wait = (time: number) => act(() => vi.advanceTimersByTimeAsync(time))

test('is ready at once on a page without notes', async () => {
  const isReady = renderFeedReady('/resources')
  await wait(1)
  expect(isReady.current).toBe(true)
})

test('is ready with notes in the cache', async () => {
  client.setQueryData(queryKey, [])
  const isReady = renderFeedReady('/notes')
  await wait(1)
  expect(isReady.current).toBe(true)
})

test('is ready after 5 seconds if the feed never fetches', async () => {
  const isReady = renderFeedReady('/', 300)
  await wait(5000)
  await wait(299)
  expect(isReady.current).toBe(false)
  await wait(1)
  expect(isReady.current).toBe(true)
})

test.each(['arrive', 'fail'])('is ready when the first notes %s', async (end) => {
  const isReady = renderFeedReady('/')
  const answer = Promise.withResolvers<string[]>()
  const query = client.fetchQuery({ queryKey, queryFn: () => answer.promise }).catch(() => {})
  await wait(1000)
  expect(isReady.current).toBe(false)
  if (end === 'fail') answer.reject(new Error('No connection'))
  else answer.resolve([])
  await query
  await wait(1)
  expect(isReady.current).toBe(true)
})

test('loading further notes does not re-render', async () => {
  client.setQueryData(queryKey, [])
  const onRender = vi.fn()
  renderFeedReady('/', 0, onRender)
  await wait(1)
  onRender.mockClear()
  void client.fetchQuery({ queryKey, queryFn: () => new Promise(() => {}) })
  await wait(10)
  expect(onRender).not.toHaveBeenCalled()
})
