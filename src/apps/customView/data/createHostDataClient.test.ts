import { expect, test, vi } from 'vitest'
import { event } from '../../../transport/event.ts'
import { compareClocks } from '../../../transport/serviceTime.ts'
import { createHostDataClient } from './createHostDataClient.ts'
import { dispatchSecretRequest } from './dispatchSecretRequest.ts'

const item = { installationId: 'beans', releaseId: 'first', target: 'web', viewId: 'main' } as const
const apiBaseUrl = 'https://api.test'

/** The service, which gives these answers one after the other. */
function serve(...answers: [unknown, number?][]) {
  const calls: { call: string; body?: unknown; headers: Headers }[] = []
  const fetcher = vi.fn(async (address: string | URL | Request, init: RequestInit = {}) => {
    const { pathname, search } = new URL(String(address))
    if (pathname.endsWith('/session')) {
      const expiresAt = new Date(Date.now() + 600_000).toISOString()
      return Response.json({ accessToken: 'qhs_1', releaseId: 'first', expiresAt })
    }
    const path = pathname.replace('/api/extensions/data', '') + search
    const body = typeof init.body === 'string' ? JSON.parse(init.body) : undefined
    calls.push({ call: `${init.method ?? 'GET'} ${path}`, body, headers: new Headers(init.headers) })
    const [answer, status = 200] = answers.shift() ?? ['', 500]
    if (typeof answer !== 'string') return Response.json(answer, { status })
    // Blobs of Node's `Response` don't work with the test page's `FileReader`.
    return Object.assign(new Response(answer, { status }), { blob: async () => new Blob([answer]) })
  })
  return { client: createHostDataClient(item, { apiBaseUrl, fetcher }), calls, fetcher }
}

test('a setting that changed elsewhere is written over the latest version, once', async () => {
  const conflict = [{ error: 'version_conflict' }, 409] as [object, number]
  const { client, calls } = serve([null], conflict, [{ value: 1, version: 3 }], [{}])
  await client.storage.set('sorting', 2)
  expect(calls.map(({ call, body }) => [call, body])).toEqual([
    ['GET /state/settings/sorting', undefined],
    ['PUT /state/settings/sorting', { value: 2 }],
    ['GET /state/settings/sorting', undefined],
    ['PUT /state/settings/sorting', { value: 2, baseVersion: 3 }],
  ])
  const unlucky = serve([null], conflict, [null], conflict)
  await expect(unlucky.client.storage.set('sorting', 2)).rejects.toThrow('VERSION_CONFLICT')
})

test('a setting that is changed again before the last change has arrived has its last value', async () => {
  const { client, calls } = serve([null], [{}], [{ value: 1, version: 1 }], [{}], [{ value: 3, version: 2 }])
  const first = client.storage.set('minutes', 1)
  await vi.waitFor(() => expect(calls).not.toEqual([]))
  const others = [client.storage.set('minutes', 2), client.storage.set('minutes', 3)]
  expect(await client.storage.get('minutes')).toBe(3)
  await Promise.all([first, ...others])
  expect(calls.filter(({ call }) => call.startsWith('PUT')).map(({ body }) => body)).toEqual([
    { value: 1 },
    { value: 3, baseVersion: 1 },
  ])
})

test('an App opens one session for all its requests, also with a clock that is ahead', async () => {
  const serviceTime = Date.now() - 900_000
  compareClocks(new Response(null, { headers: { date: new Date(serviceTime).toUTCString() } }))
  const expiresAt = new Date(serviceTime + 600_000).toISOString()
  const fetcher = vi.fn(async (address: string | URL | Request) =>
    Response.json(
      String(address).endsWith('/session') ? { accessToken: 'qhs_1', releaseId: 'first', expiresAt } : null,
    ),
  )
  const client = createHostDataClient(item, { apiBaseUrl, fetcher })
  for (const key of ['sorting', 'minutes']) await client.storage.get(key)
  compareClocks(new Response())
  expect(fetcher).toHaveBeenCalledTimes(3)
})

const cutOff = () =>
  new Response(new ReadableStream({ start: (body) => body.error(new TypeError('network error')) }), {
    headers: { 'content-type': 'application/json' },
  })

test.each([
  ['half an answer', cutOff],
  ['the page of a proxy while the service restarts', () => new Response('', { status: 502 })],
  [
    'the sign-in page of a network',
    () => new Response('<p>Sign in</p>', { headers: { 'content-type': 'text/html; charset=utf-8' } }),
  ],
])('%s is a lost answer: neither an empty setting nor the refusal of a password', async (_, answer) => {
  const service = serve()
  vi.stubGlobal('fetch', (address: string, init: RequestInit) =>
    address.endsWith('/session') ? service.fetcher(address, init) : answer(),
  )
  const { storage, secrets } = createHostDataClient(item, { apiBaseUrl })
  await expect(storage.get('pictures')).rejects.toThrow(TypeError)
  await expect(secrets.update('beans', {}, 1)).rejects.toThrow(TypeError)
})

test('an App whose user was signed out elsewhere gives way to the sign-in screen', async () => {
  const onSignOut = vi.fn()
  event.on('user:signout', onSignOut)
  const fetcher = async () => new Response(null, { status: 401 })
  const client = createHostDataClient(item, { apiBaseUrl, fetcher })
  await expect(client.storage.get('sorting')).rejects.toThrow('HTTP_401')
  expect(onSignOut).toHaveBeenCalledOnce()
  event.off('user:signout', onSignOut)
})

test('a setting that was never stored is neither found nor deleted', async () => {
  const { client, calls } = serve([{}, 404], [null])
  expect(await client.storage.get('sorting')).toBe(null)
  await client.storage.remove('sorting')
  expect(calls.map(({ call }) => call)).toEqual(Array(2).fill('GET /state/settings/sorting'))
  await expect(client.storage.get('a'.repeat(129))).rejects.toThrow('INVALID_REQUEST')
})

test('a picture with a Chinese name arrives, and comes back as an address for the view', async () => {
  const { client, calls } = serve([{ id: 'holder' }], [{ asset: { id: 'photo' } }], ['beans'])
  const file = {
    entityTypeKey: 'bean',
    fileName: '照片.png',
    mediaType: 'image/png',
    bytes: new Uint8Array(1),
  }
  expect(await client.assets.upload(file)).toEqual({
    assetId: 'photo',
    url: expect.stringMatching(/^data:.*;base64,YmVhbnM=$/),
  })
  expect(calls.map(({ call }) => call)).toEqual([
    'POST /entities',
    'POST /assets',
    'GET /assets/photo/content',
  ])
  expect(calls[0]?.body).toMatchObject({ idempotencyKey: 'custom-view-assets:main' })
  expect(calls[1]?.headers.get('x-file-name')).toBe("UTF-8''%E7%85%A7%E7%89%87.png")
})

test('a missing version reaches the service as null', async () => {
  const { client, calls } = serve([{}])
  await dispatchSecretRequest({ operation: 'trash', payload: { id: 'beans' } }, client.secrets)
  expect(calls).toMatchObject([{ call: 'POST /secrets/beans/trash', body: { baseVersion: null } }])
})

const line = (record: object) => `${JSON.stringify(record)}\n`
const delta = (text: string) => line({ type: 'text-delta', delta: text })

test('an answer comes in pieces, and its end has the last word', async () => {
  const pieces: string[] = []
  const { client } = serve([delta('Be') + delta('ans') + line({ type: 'done', text: 'Beans.' })])
  const answer = await client.ai.generateStream({ prompt: 'What?' }, (text) => pieces.push(text))
  expect([answer, pieces]).toEqual([{ text: 'Beans.' }, ['Be', 'ans']])
})

test.each([
  ['AI_STREAM_INTERRUPTED', delta('Be') + JSON.stringify({ type: 'done', text: 'Beans' })],
  ['INVALID_AI_STREAM', line({ type: 'bean' })],
])('%s', async (code, body) => {
  const { client } = serve([body])
  await expect(client.ai.generateStream({ prompt: 'What?' }, () => undefined)).rejects.toThrow(code)
})
