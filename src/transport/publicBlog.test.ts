import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import type { BlogHomeInput } from '../contracts/publishing/blog.ts'
import { createApiClient } from './api.tsx'
import { loadPublicBlogHome } from './publicBlog.ts'
import { parsePublicBlogPath } from './publicBlogPath.ts'

test.each([
  ['/@Ann', '', '{"slug":"ann","page":1,"kind":"all","timezoneOffset":-60}'],
  ['/blog/Ann/', '', '{"slug":"ann","page":1,"kind":"all","timezoneOffset":-60}'],
  [
    '/blog/%40ann',
    '?page=0&year=1969&kind=x&q=%20',
    '{"slug":"ann","page":1,"kind":"all","timezoneOffset":-60}',
  ],
  [
    '/@ann',
    '?year=2024&tag=a/b&q=%20tea%20&kind=notes&page=3',
    '{"slug":"ann","page":3,"kind":"notes","query":"tea","tag":"a/b","year":2024,"timezoneOffset":-60}',
  ],
  ['/@ann/n/token', '', undefined],
  ['/@%E0%A4%A', '', undefined],
  ['/blog/', '', undefined],
  ['/notes', '', undefined],
])('%s%s becomes the query %s', (path, query, key) => {
  vi.spyOn(Date.prototype, 'getTimezoneOffset').mockReturnValue(-60)
  expect(JSON.stringify(parsePublicBlogPath(path, query))).toBe(key)
})

let requests = 0
let fails = false

beforeEach(() => {
  requests = 0
  fails = false
  vi.useFakeTimers({ toFake: ['Date'] })
  vi.stubGlobal('fetch', async () => {
    requests += 1
    if (fails) throw new Error('offline')
    return Response.json([{ result: { data: { json: { totalPages: requests } } } }])
  })
})

afterEach(() => {
  vi.useRealTimers()
})

const input = (slug: string): BlogHomeInput => ({ slug, page: 1, kind: 'all' })
const client = createApiClient()

test('caches for half a minute, unless forced', async () => {
  await Promise.all([loadPublicBlogHome(client, input('a')), loadPublicBlogHome(client, input('a'))])
  expect(requests).toBe(1)
  await loadPublicBlogHome(client, input('a'), { force: true })
  expect(requests).toBe(2)
  vi.advanceTimersByTime(31_000)
  await loadPublicBlogHome(client, input('a'))
  expect(requests).toBe(3)
})

test('uses the preload of the inline script, and fetches if that failed', async () => {
  const preload = (answer: undefined) => {
    window.__quenzoPublicBlogHomePreload = {
      key: JSON.stringify(input('b')),
      promise: Promise.resolve(answer),
    }
  }
  preload(undefined)
  await loadPublicBlogHome(client, input('c'))
  expect(window.__quenzoPublicBlogHomePreload).toBeDefined()
  await loadPublicBlogHome(client, input('b'))
  expect(window.__quenzoPublicBlogHomePreload).toBeUndefined()
  expect(requests).toBe(2)
})

test('does not cache errors', async () => {
  fails = true
  await expect(loadPublicBlogHome(client, input('d'))).rejects.toThrow('offline')
  fails = false
  await expect(loadPublicBlogHome(client, input('d'))).resolves.toEqual({ totalPages: 2 })
})
