/*
 * Drives one running service over real HTTP and checks what holds for requests of many kinds: size
 * limits, batches, origins, cookies, caching and refusals. The awaits at the top start that
 * service with `page` as a permitted origin and sign up `user`, and the tests share both, so what
 * one test stores is still there for the next. Where a test needs a caller without a session, it
 * takes a fresh `service.visitor()`. The restart comes last, after the tests that share the
 * running service.
 */
import { once } from 'node:events'
import { type IncomingMessage, request } from 'node:http'
import { connect } from 'node:net'
import { setTimeout } from 'node:timers/promises'
import { expect, test } from 'vitest'
import { startService, type Visitor } from './testService.ts'

const page = 'https://notes.example'
const service = await startService({ pageOrigins: [page] })
const user = await service.visitor().signUp('ada@example.com')

/**
 * Sends a batch of one call. The key `0` is the position of the call in the batch, so the answer
 * is an array too and callers unpack its first entry.
 */
const configSet = (input: unknown, headers?: Record<string, string>) =>
  user.post('/trpc/config.set?batch=1', { 0: { json: input } }, headers)

test('a limit is refused in words for people', async () => {
  // One character more than the limit that the message names.
  const thread = { noteId: 'a', scope: 'NOTE', content: 'a'.repeat(50_001) }
  const { error } = await (await user.post('/trpc/comment.createThread', { json: thread })).json()
  expect(error.json.message).toBe('This text can have at most 50,000 characters.')
})

test('a batch answers each call for itself, in the form that clients on other machines speak', async () => {
  // JSON has no `undefined`, so `meta` marks that the `null` of call 0 stands for it. The keys 0
  // and 1 match the order of the procedures in the address.
  const input = JSON.stringify({ 0: { json: null, meta: { values: ['undefined'] } }, 1: { json: {} } })
  const address = `/trpc/config.get,account.none?batch=1&input=${encodeURIComponent(input)}`
  const response = await user.fetch(address)
  // The second procedure does not exist. Its error fills only its own place and leaves the result
  // of the first call intact.
  expect(await response.json()).toEqual([
    { result: { data: { json: { mainModelId: null } } } },
    { error: { json: expect.objectContaining({ data: expect.objectContaining({ code: 'NOT_FOUND' }) }) } },
  ])
})

test('only a missing session is answered with the word that signs people out', async () => {
  const [entry] = await (await service.visitor().fetch('/trpc/config.get?batch=1&input={}')).json()
  expect(entry.error.json.message).toContain('Unauthorized')
})

test('a failed check answers its sentence and its field, and nothing of the inside', async () => {
  // Kept as text, because the last check searches the whole answer, including fields that
  // `toMatchObject` would pass over.
  const text = await (await configSet({ key: 5 })).text()
  const [entry] = JSON.parse(text)
  expect(entry.error.json).toMatchObject({
    message: 'Invalid input: expected string, received number',
    data: { field: 'key' },
  })
  expect(text).not.toMatch(/stack|\.ts\b|node_modules/)
})

test.each([
  ['TRACE', '/trpc/config.get', 405],
  ['TRACE', '/api/auth/ok', 405],
  ['POST', '/api/auth/two-factor/verify-totp', 400],
])('%s %s without a body is refused with %i', async (method, path, status) => {
  const answer = await new Promise<IncomingMessage>((resolve, reject) => {
    // `fetch` refuses some methods itself.
    request(service.origin + path, { method }, resolve)
      .on('error', reject)
      .end()
  })
  // Nobody reads the body here, and an unread body would keep its connection busy.
  answer.resume()
  expect(answer.statusCode).toBe(status)
})

test('a stranger who asks for a socket can not keep the connection', async () => {
  // With `allowHalfOpen` this side stays open after the service ends its own, so it does not close
  // the connection by itself and spoil the check.
  const socket = connect({ port: Number(new URL(service.origin).port), allowHalfOpen: true })
  // The two empty entries make the joined text end in a blank line, which completes the headers.
  const headers = ['host: a', 'connection: upgrade', 'upgrade: websocket', '', '']
  socket.write(['GET /connect HTTP/1.1', ...headers].join('\r\n'))
  // A socket reports its end only once its data has been read, so `resume` discards whatever
  // arrives.
  await once(socket.resume(), 'end')
  // Only a connection that is closed refuses more.
  const writing = setInterval(() => socket.write('more'), 20)
  const isClosed = new Promise((resolve) => socket.once('error', () => resolve(true)))
  // If the service had closed only its own half, the writes would go on without an error and the
  // timer would win with `false` after two seconds.
  expect(await Promise.race([isClosed, setTimeout(2000, false)])).toBe(true)
  clearInterval(writing)
})

test('a batch of 900 KB travels in the address', async () => {
  // Encoding leaves the letter x as it is, so the address has slightly more than 900,000
  // characters, far beyond the 16 KB that Node allows for headers by default.
  const input = encodeURIComponent(JSON.stringify({ 0: { json: { filler: 'x'.repeat(900_000) } } }))
  const response = await user.fetch(`/trpc/config.get?batch=1&input=${input}`)
  expect(response.status).toBe(200)
})

test('strangers send up to 1 MB and members 32 MB, and a long call still learns that its session has ended', async () => {
  // Answers the error message, or `undefined` if the call succeeded. A megabyte is 1,000,000 bytes
  // here: 33 of them stay below 32 * 1024 * 1024 = 33,554,432, so the refusal below also shows
  // that the limit is not counted in powers of two.
  const send = async (visitor: Visitor, procedure: string, megabytes: number) => {
    const input = { shareEncryptedUrl: 'none', filler: 'x'.repeat(megabytes * 1_000_000) }
    const { error } = await (await visitor.post(`/trpc/${procedure}`, { json: input })).json()
    return error?.json.message
  }
  const tooLong = 'This request is too long'
  expect(await send(service.visitor(), 'note.publicDetail', 0.9)).toBeUndefined()
  expect(await send(service.visitor(), 'note.publicDetail', 1.1)).toBe(tooLong)
  // 5 MB are too many for a stranger, yet the answer names the missing session. Someone whose
  // session ended while they wrote a long note learns the real reason this way.
  expect(await send(service.visitor(), 'note.create', 5)).toBe('Unauthorized')
  expect(await send(user, 'note.publicDetail', 31)).toBeUndefined()
  expect(await send(user, 'note.publicDetail', 33)).toBe(tooLong)
})

test('what comes behind a request that is too long is answered', async () => {
  // `fetch` may reuse a connection, so each round can run into whatever the round before left on
  // it. One request alone would not show that.
  for (let count = 0; count < 4; count++) {
    const { status } = await user.post('/api/secret-share/reveal', { id: 'x'.repeat(3_000_000) })
    expect(status).toBe(410)
  }
}, 10_000)

test('a request with many long answers gets the first of them, and one call alone always gets its own', async () => {
  const post = async (procedure: string, json: object) =>
    (await user.post(`/trpc/${procedure}`, { json })).json()
  // With 2 MB in the note, 50 answers would come to 100 MB.
  const made = await post('note.create', { content: 'x'.repeat(2_000_000) })
  const { id } = made.result.data.json
  const inputs = JSON.stringify(
    Object.fromEntries(Array.from({ length: 50 }, (_, at) => [at, { json: { id } }])),
  )
  // An array in a template is joined with commas, which is how a batch lists its procedures.
  const address = `/trpc/${Array(50).fill('note.get')}?batch=1&input=${encodeURIComponent(inputs)}`
  const answers: { error?: { json: { data: { code: string } } } }[] = await (await user.fetch(address)).json()
  const codes = answers.map(({ error }) => error?.json.data.code)
  // Ten answers of 2 MB make 20 MB. The other 40 calls are refused one by one, while the request
  // as a whole still gets a readable answer.
  expect(codes).toEqual([...Array(10).fill(undefined), ...Array(40).fill('SERVICE_UNAVAILABLE')])

  // Anybody can ask for many of them, and read none.
  const shared = await post('note.shareNote', { id })
  const link = { json: { shareEncryptedUrl: shared.result.data.json.shareEncryptedUrl } }
  const calls = Array(10).fill('note.publicDetail').join()
  // Spreading an array into an object gives the keys 0 to 9, the form of a batch body.
  const answer = await service.visitor().post(`/trpc/${calls}?batch=1`, { ...Array(10).fill(link) })
  // All ten notes would take 20 MB. The bound leaves room for one of them, but not for two.
  expect((await answer.text()).length).toBeLessThan(3_000_000)
})

test.each([
  [100, 200],
  [1000, 400],
])('%i calls in one request are answered with %i', async (length, status) => {
  // The limit on calls lies somewhere between the two lengths, and beyond it the whole request
  // fails instead of single calls.
  const address = `/trpc/${Array(length).fill('workspace.signInScreen')}?batch=1`
  expect((await service.visitor().fetch(address)).status).toBe(status)
})

test.each([
  ['the service itself', () => service.origin, 200],
  ['a page in the settings', () => page, 200],
  ['no page at all', () => undefined, 200],
  ['a stranger', () => 'https://evil.example', 403],
  ['a page without a name', () => 'null', 403],
])('a write with the cookie from %s', async (_, origin, status) => {
  // Without a page there must be no header at all. The text `null` is something else: browsers
  // send it for pages whose origin they keep back, such as sandboxed frames.
  const from = origin()
  const headers: Record<string, string> = from ? { origin: from } : {}
  // One write for each group of routes, since all three have to judge the origin alike.
  const writes = [
    configSet({ key: 'theme', value: 'dark' }, headers),
    user.post('/api/auth/update-user', { name: 'Ada' }, headers),
    user.post('/api/file/delete', { attachment_path: '' }, headers),
  ]
  const answers = await Promise.all(writes)
  expect(answers.map((answer) => answer.status)).toEqual([status, status, status])
})

test('under a domain of its own with HTTPS, a blog takes what readers write, but nobody signs in', async () => {
  // Same host and port as the service, only the scheme differs.
  const headers = { origin: service.origin.replace('http:', 'https:') }
  const open = { json: { slug: 'ann', token: 'a', password: '123456' } }
  expect((await user.post('/trpc/blog.post', open, headers)).status).toBe(200)
  expect((await user.post('/api/auth/update-user', { name: 'Ada' }, headers)).status).toBe(403)
})

/**
 * Signed up once before the table runs, because every row signs in with this account.
 */
const account = { name: 'Mallory', email: 'mallory@example.com', password: 'correct horse' }
await service.visitor().post('/api/auth/sign-up/email', account)

test.each([
  ['https://evil.example', 403, null],
  ['null', 403, null],
  [page, 200, expect.stringContaining('session_token')],
])('a form on %s that signs its reader in is answered with %i', async (origin, status, cookie) => {
  // `fetch` sends `URLSearchParams` in the encoding of an HTML form, which a browser posts to
  // other sites without asking first.
  const form = { method: 'POST', body: new URLSearchParams(account), headers: { origin } }
  const answer = await service.visitor().fetch('/api/auth/sign-in/email', form)
  expect([answer.status, answer.headers.get('set-cookie')]).toEqual([status, cookie])
})

test('a provider answers with a form of its own site, also if somebody is signed in', async () => {
  // This origin is not in the settings, so the callback passes only through an exception of its
  // own.
  const form = { method: 'POST', headers: { origin: 'https://provider.example' } }
  for (const visitor of [user, service.visitor()]) {
    const body = new URLSearchParams({ code: 'a', state: 'b' })
    const answer = await visitor.fetch('/api/auth/callback/apple', { ...form, body })
    expect(answer.headers.get('location')).toMatch(/\/api\/auth\/callback\/apple\?/)
    // With `%2f` decoded and the dots resolved, this path would be `/api/auth/sign-out`. The
    // exception for callbacks must not stretch that far.
    const lookalike = await visitor.fetch('/api/auth/callback/..%2fsign-out', { ...form, body })
    expect(lookalike.status).toBe(403)
  }
})

test.each(['/trpc/config.get?batch=1&input={}', '/api/auth/get-session', '/api/file/none'])(
  'only a page that the settings name may read %s',
  async (address) => {
    const allowed = await user.fetch(address, { headers: { origin: page } })
    // For requests with cookies, browsers demand the exact origin here and accept no `*`.
    expect(allowed.headers.get('access-control-allow-origin')).toBe(page)
    expect(allowed.headers.get('access-control-allow-credentials')).toBe('true')
    // Without the header, the browser withholds the answer from the page that asked.
    const refused = await user.fetch(address, { headers: { origin: 'https://evil.example' } })
    expect(refused.headers.get('access-control-allow-origin')).toBeNull()
  },
)

test('answers stay in no cache, where they could be read after a sign-out', async () => {
  const form = new FormData()
  form.set('file', new File(['diary'], 'diary.txt'))
  const upload = await user.fetch('/api/file/upload', { method: 'POST', body: form })
  const { filePath } = await upload.json()
  const cachingOf = async (address: string) => (await user.fetch(address)).headers.get('cache-control')
  // Addresses that lead nowhere are among them, because refusals must stay out of caches as well.
  const answers = ['/trpc/note.list?batch=1&input={}', '/trpc/none', '/api/auth/get-session']
  for (const address of [...answers, '/api/auth/profile', '/api/chat/models', '/api/file/none']) {
    // The address is compared along with the header so that a failure shows which one it was.
    expect([address, await cachingOf(address)]).toEqual([address, 'no-store'])
  }
  expect(upload.headers.get('cache-control')).toBe('no-store')
  // The browser keeps a file, but asks whether it may still show it.
  expect(await cachingOf(filePath)).toBe('private, no-cache')
})

test.each(['/', '/notes', '/signin'])('no other site can show %s in a frame', async (path) => {
  const { headers } = await service.visitor().fetch(path)
  expect(headers.get('content-security-policy')).toBe("frame-ancestors 'self'")
})

test('a browser learns which headers a page may send', async () => {
  // This is the question a browser asks before a page of another origin may send such headers.
  const question = await user.fetch('/trpc/config.set', { method: 'OPTIONS', headers: { origin: page } })
  expect(question.status).toBe(204)
  expect(question.headers.get('access-control-allow-headers')).toContain(
    'content-type, authorization, x-quenzo-locale',
  )
})

test('a restart keeps accounts, sessions and what people stored', async () => {
  await configSet({ key: 'language', value: 'zh' })
  await service.restart()
  // The cookie dates from before the restart. Had the session been lost, the entry would hold an
  // error and no result.
  const [entry] = await (await user.fetch('/trpc/config.get?batch=1&input={}')).json()
  expect(entry.result.data.json).toMatchObject({ language: 'zh' })
})
