import { QueryClient } from '@tanstack/react-query'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { markSessionBrief } from '../session/briefSession.ts'
import { adoptDevice } from '../session/deviceOwner.ts'
import { createHomeFeedCache } from './homeFeedCache.ts'
import { feedCacheStorage } from './homeFeedStorage.ts'

const listKey = [['note', 'list'], { type: 'infinite' }]

/** Each page load has its own query cache; only the device's storage is shared. */
function openPage({ at = Date.now() } = {}) {
  const client = new QueryClient()
  const cache = createHomeFeedCache(client, feedCacheStorage, () => at)
  const feed = () => client.getQueryData<{ pages: string[] }>(listKey)?.pages
  return { client, feed, ...cache }
}

/** Writes are debounced. */
function show(client: QueryClient, ...pages: string[]) {
  client.setQueryData(listKey, { pages, pageParams: pages.map((_, index) => index) })
  vi.advanceTimersByTime(500)
}

const storedFor = (userId: string) => feedCacheStorage.restore(userId)

/** Ann has seen her feed on this device. */
async function visitOfAnn(at?: number) {
  const page = openPage({ at })
  await page.activate('ann')
  show(page.client, 'first', 'second', 'third')
  await vi.waitFor(async () => expect(await storedFor('ann')).toBeDefined())
  return page
}

beforeEach(async () => {
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] })
  adoptDevice('ann')
  await feedCacheStorage.clear()
})

afterEach(() => void vi.useRealTimers())

test('a return visit starts with the first pages of the last one', async () => {
  const { client } = await visitOfAnn()
  client.setQueryData([['tag', 'tree']], 'not kept')
  const page = openPage()
  await page.activate('ann')
  expect(page.feed()).toEqual(['first', 'second'])
  expect(page.client.getQueryCache().getAll()).toHaveLength(1)

  show(page.client, 'newer')
  await page.activate('ann')
  expect(page.feed()).toEqual(['newer'])
})

test.each([
  { user: 'ann', hours: 23, feed: ['first', 'second'] },
  { user: 'ann', hours: 25, feed: undefined },
  { user: 'ann', hours: -1, feed: undefined },
  { user: 'ben', hours: 0, feed: undefined },
])('$hours hours later, $user sees $feed', async ({ user, hours, feed }) => {
  const begin = Date.now()
  await visitOfAnn(begin)
  const page = openPage({ at: begin + hours * 3_600_000 })
  await page.activate(user)
  expect(page.feed()).toEqual(feed)
  expect((await storedFor('ann')) !== undefined).toBe(feed !== undefined)
})

test('a list that comes late is dropped, and kept for the next visit', async () => {
  await visitOfAnn()
  const page = openPage()
  await page.activate('ann', Promise.resolve(undefined))
  await storedFor('ann')
  expect(page.feed()).toBeUndefined()
  const next = openPage()
  await next.activate('ann')
  expect(next.feed()).toEqual(['first', 'second'])
})

test('only the lists that were visited last are stored', async () => {
  const { client } = await visitOfAnn()
  const before = Date.now() - 1000
  for (let tag = 1; tag <= 30; tag++) {
    client.setQueryData([['note', 'list'], { tag }], tag, { updatedAt: before + tag })
  }
  show(client, 'newer')
  await vi.waitFor(async () => {
    const next = openPage()
    await next.activate('ann')
    expect(next.feed()).toEqual(['newer'])
    expect(next.client.getQueryData([['note', 'list'], { tag: 30 }])).toBe(30)
    expect(next.client.getQueryCache().getAll().length).toBeLessThan(10)
  })
})

test('a list that failed to reload is stored with the others', async () => {
  const { client } = await visitOfAnn()
  const queryFn = () => Promise.reject(new Error('No connection'))
  await expect(client.fetchQuery({ queryKey: listKey, queryFn })).rejects.toThrow()
  client.setQueryData([['note', 'list'], { tag: 'garden' }], 'changed')
  vi.advanceTimersByTime(500)
  await vi.waitFor(async () => {
    const next = openPage()
    await next.activate('ann')
    expect(next.client.getQueryCache().getAll()).toHaveLength(2)
    expect(next.client.getQueryState(listKey)).toMatchObject({ status: 'success', error: null })
  })
})

test('of overlapping calls the last user wins, and only their lists are stored', async () => {
  await visitOfAnn()
  const page = openPage()
  const calls = [page.activate('ann'), page.activate('ben'), page.activate('ann'), page.activate('ben')]
  await Promise.all(calls)
  expect(page.feed()).toBeUndefined()
  show(page.client, 'of ben')
  await vi.waitFor(async () => expect(await storedFor('ben')).toBeDefined())
  expect(await storedFor('ann')).toBeUndefined()
})

test('a sign-out deletes the lists, including pending writes', async () => {
  const page = await visitOfAnn()
  show(page.client, 'newer')
  await page.deactivate()
  expect([page.feed(), await storedFor('ann')]).toEqual([undefined, undefined])
})

test('a session that ends with the browser stores no lists, and deletes those of the last one', async () => {
  await visitOfAnn()
  markSessionBrief(true)
  const page = openPage()
  await page.activate('ann')
  show(page.client, 'newer')
  await page.activate('')
  markSessionBrief(false)
  expect(await storedFor('ann')).toBeUndefined()
})
