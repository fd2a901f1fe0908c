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

function watch(path: string, delayMs?: number, onDrawn = () => {}) {
  const wrapper = ({ children }: { children: ReactNode }) => (
    <QueryClientProvider client={client}>
      <MemoryRouter initialEntries={[path]}>{children}</MemoryRouter>
    </QueryClientProvider>
  )
  return renderHook(
    () => {
      onDrawn()
      return useFeedReady(delayMs)
    },
    { wrapper },
  ).result
}

const pass = (time: number) => act(() => vi.advanceTimersByTimeAsync(time))

test('a page without notes waits for none', async () => {
  const isReady = watch('/resources')
  await pass(1)
  expect(isReady.current).toBe(true)
})

test('notes of the last visit are enough', async () => {
  client.setQueryData(queryKey, [])
  const isReady = watch('/notes')
  await pass(1)
  expect(isReady.current).toBe(true)
})

test('a feed that never asks is waited for no longer than 5 seconds', async () => {
  const isReady = watch('/', 300)
  await pass(5000)
  await pass(299)
  expect(isReady.current).toBe(false)
  await pass(1)
  expect(isReady.current).toBe(true)
})

test.each(['arrive', 'fail'])('the first notes have been waited for when they %s', async (end) => {
  const isReady = watch('/')
  const answer = Promise.withResolvers<string[]>()
  const query = client.fetchQuery({ queryKey, queryFn: () => answer.promise }).catch(() => {})
  await pass(1000)
  expect(isReady.current).toBe(false)
  if (end === 'fail') answer.reject(new Error('No connection'))
  else answer.resolve([])
  await query
  await pass(1)
  expect(isReady.current).toBe(true)
})

test('notes that load later draw nobody again who has waited for the first', async () => {
  client.setQueryData(queryKey, [])
  const onDrawn = vi.fn()
  watch('/', 0, onDrawn)
  await pass(1)
  onDrawn.mockClear()
  void client.fetchQuery({ queryKey, queryFn: () => new Promise(() => {}) })
  await pass(10)
  expect(onDrawn).not.toHaveBeenCalled()
})
