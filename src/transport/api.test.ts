import { expect, onTestFinished, test, vi } from 'vitest'
import { createApiClient } from './api.tsx'

const page = () => new Response('<!doctype html>', { headers: { 'content-type': 'text/html' } })

const cutOff = () =>
  new Response(new ReadableStream({ start: (body) => body.error(new TypeError('network error')) }), {
    headers: { 'content-type': 'application/json' },
  })

test.each([
  ['a page of the network', async () => page()],
  ['half an answer', async () => cutOff()],
  ['the silence of a proxy', async () => new Response('', { status: 502 })],
  ['nothing', () => Promise.reject(new TypeError('Failed to fetch'))],
])('%s in place of the answer is reported in words for people', async (_, answer) => {
  vi.stubGlobal('fetch', answer)
  await expect(createApiClient().config.get.query()).rejects.toThrow('service-not-reached')
})

const saveNote =
  (content: string) =>
  ({ note }: Client) =>
    note.update.mutate({ id: 'a', baseVersion: 1, content })

test.each<[name: string, call: (client: Client) => Promise<unknown>, longest: number]>([
  ['a short note', saveNote('a'), 60_000],
  ['one that takes minutes to be sent', saveNote('山'.repeat(2_000_000)), 260_000],
  ['a list of tags', ({ tag }) => tag.tree.query(), 60_000],
])('%s that is never answered fails, and lets the next change go', async (_, call, longest) => {
  const { timeout } = AbortSignal
  const wait = vi.spyOn(AbortSignal, 'timeout').mockImplementation(() => timeout.call(AbortSignal, 10))
  vi.stubGlobal('fetch', (_address: string, { signal }: RequestInit) => {
    const { promise, reject } = Promise.withResolvers()
    signal?.addEventListener('abort', () => reject(signal.reason))
    return promise
  })
  // Another tab may have begun a sign-in, so that the service is asked for the session first.
  const silent = () => new Promise<void>(() => {})
  for (const client of [createApiClient(), createApiClient(silent)]) {
    await expect(call(client)).rejects.toThrow('service-not-reached')
  }
  expect(wait.mock.lastCall?.[0]).toBeCloseTo(longest, -2)
})

test('calls of one tick are batched, and an error fails only its own call', async () => {
  const requests: { method?: string; url: URL; credentials?: string }[] = []
  vi.stubGlobal('fetch', async (address: string, options: RequestInit) => {
    const url = new URL(address, 'http://localhost')
    requests.push({ method: options.method, url, credentials: options.credentials })
    if (options.method === 'POST') return Response.json([{ result: { data: { json: { a: 1 } } } }])
    return Response.json([
      { result: { data: { json: { language: 'zh' } } } },
      { error: { json: { message: 'No such blog', code: -32004, data: { code: 'NOT_FOUND' } } } },
    ])
  })

  const client = createApiClient()
  const [config, blog, written] = await Promise.allSettled([
    client.config.get.query(),
    client.blog.home.query({ slug: 'ann' }),
    client.config.set.mutate({ key: 'a', value: 1 }),
  ])

  expect(config).toMatchObject({ value: { language: 'zh' } })
  expect(blog).toMatchObject({ reason: { message: 'No such blog', data: { code: 'NOT_FOUND' } } })
  expect(written).toMatchObject({ value: { a: 1 } })
  expect(requests.map(({ method, url }) => `${method} ${url.pathname}`)).toEqual([
    'GET /trpc/config.get,blog.home',
    'POST /trpc/config.set',
  ])
  expect(requests.every(({ credentials }) => credentials === 'include')).toBe(true)
  expect(JSON.parse(requests[0]?.url.searchParams.get('input') ?? '')[1]).toEqual({ json: { slug: 'ann' } })
})

test('what waits for Apps, models or other sites holds up nothing else', async () => {
  const requests: string[] = []
  vi.stubGlobal('fetch', async (address: string) => {
    const { pathname } = new URL(address, 'http://localhost')
    requests.push(pathname)
    return Response.json(pathname.split(',').map(() => ({ result: { data: { json: 'done' } } })))
  })
  const { attachment, search, tag } = createApiClient()
  await Promise.all([
    search.notes.query({ query: 'a', mode: 'ai' }),
    attachment.list.query({ query: 'a' }),
    search.unified.query({ query: 'a' }),
    tag.tree.query(),
  ])
  expect(requests.toSorted()).toEqual([
    '/trpc/attachment.list,tag.tree',
    '/trpc/search.notes',
    '/trpc/search.unified',
  ])
})

test('a password is in no address, which proxies log', async () => {
  const requests: [address: string, method?: string][] = []
  vi.stubGlobal('fetch', async (address: string, { method }: RequestInit) => {
    requests.push([new URL(address, 'http://localhost').search, method])
    return Response.json([{ result: { data: { json: { data: null } } } }])
  })
  const { blog } = createApiClient()
  await blog.post.query({ slug: 'ann', token: 'a', password: '123456' })
  await blog.post.query({ slug: 'ann', token: 'a', password: undefined })
  expect(requests).toEqual([
    ['?batch=1', 'POST'],
    [expect.stringContaining('input='), 'GET'],
  ])
})

test('many calls of one tick go in requests of a length that the service takes', async () => {
  const lengths: number[] = []
  vi.stubGlobal('fetch', async (address: string) => {
    const calls = new URL(address, 'http://localhost').pathname.split(',')
    lengths.push(calls.length)
    return Response.json(calls.map(() => ({ result: { data: { json: 'done' } } })))
  })
  const client = createApiClient()
  const answers = await Promise.all(Array.from({ length: 250 }, () => client.note.get.query({ id: 'a' })))
  expect(answers).toHaveLength(250)
  expect(lengths).toEqual([100, 100, 50])
})

test('calls that the service puts off are sent once more, and a created note keeps its id', async () => {
  const requests: string[] = []
  const ids = new Set<string>()
  vi.stubGlobal('fetch', async (address: string, { body }: RequestInit) => {
    const calls: { json: { id: string } }[] = Object.values(JSON.parse(String(body)))
    requests.push(new URL(address, 'http://localhost').pathname)
    for (const { json } of calls) ids.add(json.id)
    const putOff = { error: { json: { message: '', code: -32603, data: { code: 'SERVICE_UNAVAILABLE' } } } }
    return Response.json(calls.map((_, index) => (index ? putOff : { result: { data: { json: 'done' } } })))
  })
  const { note } = createApiClient()
  const create = () => note.create.mutate({ content: 'a' })
  expect(await Promise.all([create(), create(), create()])).toEqual(['done', 'done', 'done'])
  expect(requests.map((path) => path.split(',').length)).toEqual([3, 2, 1])
  expect(ids.size).toBe(3)
})

type Client = ReturnType<typeof createApiClient>

test.each<[change: string, times: number, change: (client: Client) => Promise<unknown>]>([
  ['a note that is archived', 2, ({ note }) => note.archive.mutate({ id: 'a' })],
  ['a note that is pinned', 2, ({ note }) => note.update.mutate({ id: 'a', baseVersion: 1, isTop: true })],
  // With an id.
  ['a new note', 2, ({ note }) => note.create.mutate({ content: 'a' })],
  // Somebody else may have changed it since.
  ['the text of a note', 1, ({ note }) => note.update.mutate({ id: 'a', baseVersion: 1, content: 'b' })],
  ['a token that is shown once', 1, ({ agentToken }) => agentToken.create.mutate({ name: 'a', scopes: [] })],
  ['a question to a model', 1, ({ tag }) => tag.suggestEmoji.mutate({ name: 'a' })],
])('%s is sent %i times if its answer was lost', async (_, times, change) => {
  const bodies: unknown[] = []
  vi.stubGlobal('fetch', async (_address: string, { body }: RequestInit) => {
    bodies.push(body)
    if (bodies.length === 1) throw new TypeError('Failed to fetch')
    return Response.json([{ result: { data: { json: 'done' } } }])
  })
  expect(await change(createApiClient()).catch(() => 'lost')).toBe(times === 2 ? 'done' : 'lost')
  expect(bodies).toEqual(Array(times).fill(bodies[0]))
})

test('without a connection, a change fails after its second attempt', async () => {
  const send = vi.fn(() => Promise.reject(new TypeError('Failed to fetch')))
  vi.stubGlobal('fetch', send)
  await expect(createApiClient().note.archive.mutate({ id: 'a' })).rejects.toThrow('service-not-reached')
  expect(send).toHaveBeenCalledTimes(2)
})

test('a change whose loss becomes known only hours later is not sent again', async () => {
  vi.useFakeTimers({ toFake: ['Date'] })
  onTestFinished(() => void vi.useRealTimers())
  const send = vi.fn(async () => {
    vi.setSystemTime(Date.now() + 3_600_000)
    throw new TypeError('Failed to fetch')
  })
  vi.stubGlobal('fetch', send)
  await expect(createApiClient().note.trash.mutate({ id: 'a' })).rejects.toThrow('service-not-reached')
  expect(send).toHaveBeenCalledTimes(1)
})
