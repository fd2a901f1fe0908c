import dns from 'node:dns/promises'
import { sql } from 'kysely'
import { afterAll, expect, test, vi } from 'vitest'
import { testPackage } from '../../../samples/testApp.ts'
import type { Capability } from '../../../src/contracts/apps/vocabulary.ts'
import { openDatabase } from '../../database/openDatabase.ts'
import { startService, type Visitor } from '../../testService.ts'
import { installApp, setAppEnabled } from '../installations.ts'
import { publishRelease } from '../releases/publishRelease.ts'
import { uninstallApp } from '../removeApp.ts'

const service = await startService({ hasDemoModel: true })
const database = openDatabase(service.dataFolder)
afterAll(() => database.destroy())
const { releaseId } = await publishRelease(database, testPackage())

const consentTo = (...optionalCapabilities: Capability[]) => ({
  releaseId,
  targetConsents: [{ target: 'web' as const, optionalCapabilities, networkDomains: ['example.org'] }],
})

/** The App of a new person, and calls for its data. */
async function startApp(name: string, ...capabilities: Capability[]) {
  const visitor = await service.visitor().signUp(`${name}@example.com`)
  const { user } = await (await visitor.fetch('/api/auth/profile')).json()
  const { installationId } = await installApp(database, user.id, consentTo(...capabilities))
  const runtime = `/api/app-runtime/${installationId}/web`
  const openSession = () => visitor.post(`${runtime}/session`, { releaseId })
  const { accessToken } = await (await openSession()).json()
  const send = (path: string, init: RequestInit = {}) =>
    fetch(`${service.origin}/api/extensions/data/${path}`, {
      ...init,
      headers: { authorization: `Bearer ${accessToken}`, ...Object.fromEntries(new Headers(init.headers)) },
    })
  async function call(route: string, body?: object) {
    const [method, path = ''] = route.split(' ')
    const response = await send(path, { method, body: body && JSON.stringify(body) })
    const answer = await response.json()
    return response.ok ? answer : answer.error
  }
  return { visitor, ownerId: user.id, installationId, runtime, openSession, accessToken, send, call }
}

const ann = await startApp(
  'ann',
  'secrets:own:read',
  'secrets:own:write',
  'secrets:share',
  'ai:generate',
  'network:http',
)

test('a session opens the data of its App alone, until the App changes', async () => {
  const app = await startApp('bea')
  expect(await app.call('GET state/settings/colour')).toBeNull()
  const bearer = { authorization: `Bearer ${app.accessToken}` }
  const others = async (visitor: Visitor, path: string, headers = {}) =>
    (await visitor.fetch(path, { headers })).status
  expect(await others(service.visitor(), '/trpc/note.list?input={}', bearer)).toBe(401)
  expect(await others(app.visitor, '/api/extensions/data/state/settings/colour')).toBe(401)
  expect((await ann.visitor.post(`${app.runtime}/session`, { releaseId })).status).toBe(409)

  await installApp(database, app.ownerId, consentTo('ai:generate'))
  expect(await app.call('GET state/settings/colour')).toBe('SESSION_ENDED')
  expect((await app.openSession()).status).toBe(200)
  await setAppEnabled(database, app.ownerId, app.installationId, false)
  expect((await app.openSession()).status).toBe(409)
})

test('an App that is open on a phone reads nothing more once the phone is signed out', async () => {
  const app = await startApp('cleo', 'secrets:own:read')
  expect(await app.call('GET secrets')).toEqual({ items: [] })
  await app.visitor.post('/api/auth/sign-out', {})
  expect(await app.call('GET secrets')).toBe('SESSION_ENDED')
})

test('files come with their digests, and never as pages', async () => {
  const metadata = await (await ann.visitor.fetch(`${ann.runtime}/metadata`)).json()
  expect(metadata).toMatchObject({ appId: 'org.example.beans', releaseId, networkDomains: ['example.org'] })
  expect(metadata.capabilities).toContain('secrets:share')
  const { artifactSha256, resourceIndex } = metadata
  const [texts] = resourceIndex.resources
  const published = `/api/app-runtime/published/${releaseId}/web/${artifactSha256}`
  const stranger = service.visitor()
  for (const [visitor, path, digest] of [
    [ann.visitor, ann.runtime, artifactSha256],
    [stranger, `${published}/bundle.js`, artifactSha256],
    [ann.visitor, `${ann.runtime}/resources/locale.en`, texts.sha256],
    [stranger, `${published}/resources/${texts.sha256}/file.bin`, texts.sha256],
  ] as const) {
    const { headers, status } = await visitor.fetch(path)
    expect([path, status, headers.get('content-type'), headers.get('x-content-type-options')]).toEqual([
      path,
      200,
      'application/octet-stream',
      'nosniff',
    ])
    expect(headers.get('x-quenzo-release-id')).toBe(releaseId)
    expect(headers.get('x-quenzo-artifact-sha256') ?? headers.get('x-quenzo-resource-sha256')).toBe(digest)
  }
  expect((await stranger.fetch(ann.runtime)).status).toBe(401)
  expect((await stranger.fetch(published.replace(artifactSha256, '0'.repeat(64)))).status).toBe(404)
})

test('records fit their type, and nobody overwrites what they have not seen', async () => {
  const create = (data: object, more = {}) => ann.call('POST entities', { typeKey: 'bean', data, ...more })
  expect(await create({ name: 'a', extra: 1 })).toBe('INVALID_DATA')
  expect(await create({ name: 'a', count: 1.5 })).toBe('INVALID_DATA')
  expect(await create({ name: 'a', sown: 'today' })).toBe('INVALID_DATA')
  expect(await ann.call('POST entities', { typeKey: 'pea', data: {} })).toBe('UNKNOWN_TYPE')

  const bean = await create({ name: 'runner' }, { idempotencyKey: 'first' })
  expect(await create({ name: 'other' }, { idempotencyKey: 'first' })).toEqual(bean)
  const path = `entities/${bean.id}`
  const changed = await ann.call(`PATCH ${path}`, { data: { name: 'broad' }, baseVersion: 1 })
  expect(changed).toMatchObject({ data: { name: 'broad' }, version: 2 })
  expect(await ann.call(`PATCH ${path}`, { data: { name: 'x' }, baseVersion: 1 })).toBe('VERSION_CONFLICT')
  expect(await ann.call(`POST ${path}/trash`, { baseVersion: 2 })).toMatchObject({
    trashedAt: expect.any(String),
  })
  expect(await ann.call(`POST ${path}/restore`, { baseVersion: 3 })).toMatchObject({ trashedAt: null })
  const cid = await startApp('cid')
  expect(await cid.call(`POST ${path}/trash`, { baseVersion: 4 })).toBe('ENTITY_NOT_FOUND')
})

test('an App whose pattern keeps the service busy stops writing for a minute, and no other does', async () => {
  const [slow, other] = [await startApp('slow'), await startApp('quick')]
  const create = (app: typeof slow, name: string) =>
    app.call('POST entities', { typeKey: 'bean', data: { name } })
  // This text would take the pattern years.
  expect(await create(slow, `${'a'.repeat(60)}!`)).toBe('INVALID_DATA')
  expect(await create(slow, 'runner')).toBe('RATE_LIMITED')
  expect(await create(other, 'runner')).toMatchObject({ version: 1 })
  vi.useFakeTimers({ toFake: ['Date'], now: Date.now() + 60_000 })
  expect(await create(slow, 'runner')).toMatchObject({ version: 1 })
  vi.useRealTimers()
})

test('records are found by their fields, page by page', async () => {
  const { call, installationId } = await startApp('dan')
  for (const [name, count, sown] of [
    ['b', 10, '2026-05-01T00:00:00+02:00'],
    ['a', 9, '2026-04-30T23:00:00Z'],
    ['c', undefined, undefined],
  ]) {
    await call('POST entities', { typeKey: 'bean', data: { name, count, sown } })
  }
  const find = async (query: object) => {
    const { items, nextCursor } = await call('POST entities/query', { typeKey: 'bean', ...query })
    return { names: items?.map(({ data }: { data: { name: string } }) => data.name).join(''), nextCursor }
  }
  const byCount = { sort: { field: 'count', direction: 'asc' }, limit: 2 }
  const first = await find(byCount)
  expect(first.names).toBe('ab')
  expect(await find({ ...byCount, cursor: first.nextCursor })).toEqual({ names: 'c', nextCursor: null })
  const where = (field: string, operator: string, value: unknown) =>
    find({ filters: [{ field, operator, value }] })
  expect((await where('count', 'gte', 10)).names).toBe('b')
  expect((await where('name', 'in', ['a', 'c'])).names).toBe('ca')
  expect((await where('sown', 'lt', '2026-04-30T22:30:00Z')).names).toBe('b')
  expect(
    await call('POST entities/query', { typeKey: 'bean', sort: { field: 'sown', direction: 'asc' } }),
  ).toBe('INVALID_QUERY')
  // Two such records are more than an App can receive at once.
  const large = database.updateTable('appEntity').set({ size: 130_000 })
  await large.where('installationId', '=', installationId).execute()
  expect(await find(byCount)).toEqual({ names: 'a', nextCursor: expect.any(String) })
})

test('settings keep their last value, and expire', async () => {
  const put = (body: object) => ann.call('PUT state/settings/colour', body)
  expect(await put({ value: 'red' })).toMatchObject({ value: 'red', version: 1 })
  expect(await put({ value: 'blue' })).toBe('VERSION_CONFLICT')
  expect(await put({ value: 'blue', baseVersion: 1, ttlSeconds: 1 })).toMatchObject({ version: 2 })
  await database
    .updateTable('appState')
    .set({ expiresAt: Date.now() - 1 })
    .execute()
  expect(await ann.call('GET state/settings/colour')).toBeNull()
  expect(await ann.call('DELETE state/settings/colour?baseVersion=2')).toEqual({})
})

test('files belong to a record, under their own names, and leave room for what people write', async () => {
  const { send, call, installationId } = await startApp('eva', 'secrets:own:read', 'secrets:own:write')
  const { id } = await call('POST entities', { typeKey: 'bean', data: { name: 'a' } })
  const headers = {
    'content-type': 'image/png',
    'x-entity-id': id,
    'x-file-name': `UTF-8''${encodeURIComponent('照片.png')}`,
  }
  const upload = async (size: number) =>
    (await send('assets', { method: 'POST', headers, body: new Uint8Array(size) })).json()
  const { asset } = await upload(3)
  expect(asset).toMatchObject({ fileName: '照片.png', size: 3 })
  const file = await send(`assets/${asset.id}/content`)
  expect([file.headers.get('content-type'), (await file.arrayBuffer()).byteLength]).toEqual(['image/png', 3])
  for (const size of [10_000_000, 1_000_000, 100_000, 10_000, 1000, 100]) {
    let answer: { error?: string } = {}
    while (!answer.error) answer = await upload(size)
    expect(answer.error).toBe('STORAGE_FULL')
  }
  const secret = await call('POST secrets', { payload: { password: 'correct horse' } })
  await database
    .updateTable('appAsset')
    .set({ size: 2 ** 30 })
    .where('installationId', '=', installationId)
    .execute()
  const shorter = { payload: { password: 'battery' }, baseVersion: secret.version }
  expect(await call(`PATCH secrets/${secret.id}`, shorter)).toMatchObject({ version: secret.version + 1 })
})

type App = Awaited<ReturnType<typeof startApp>>

test.each([
  [
    'ivy',
    'is uninstalled, though its data is kept',
    ({ ownerId, installationId }: App) => uninstallApp(database, ownerId, { installationId, mode: 'retain' }),
  ],
  [
    'ida',
    'may no longer make any',
    ({ ownerId }: App) => installApp(database, ownerId, consentTo('secrets:own:read')),
  ],
])('%s: the links to the secrets of an App end when it %s', async (name, _, change) => {
  const app = await startApp(name, 'secrets:own:read', 'secrets:own:write', 'secrets:share')
  const secret = await app.call('POST secrets', { payload: { password: 'battery' } })
  const { url } = await app.call(`POST secrets/${secret.id}/shares`, {})
  await change(app)
  const token = new URL(url).hash.slice(1)
  const answer = await service.visitor().post('/api/secret-share/reveal', { token })
  expect(await answer.json()).toMatchObject({ error: expect.any(String) })
})

test('secrets lie encrypted, and their links end with them', async () => {
  const payload = { title: 'Shed', username: 'ann', password: 'correct horse' }
  const secret = await ann.call('POST secrets', { payload })
  const stored = JSON.stringify(await database.selectFrom('appSecret').selectAll().execute())
  expect(stored).not.toContain('horse')
  expect(JSON.stringify(await ann.call('GET secrets'))).not.toContain('horse')
  expect(await ann.call(`POST secrets/${secret.id}/reveal`)).toMatchObject({ payload })

  const { url } = await ann.call(`POST secrets/${secret.id}/shares`, { maxViews: 2 })
  const open = async () => {
    const response = await service
      .visitor()
      .post('/api/secret-share/reveal', { token: new URL(url).hash.slice(1) })
    return response.json()
  }
  expect(await open()).toEqual({ payload })
  expect(await ann.call(`GET secrets/${secret.id}/shares`)).toMatchObject({ items: [{ viewsLeft: 1 }] })
  await ann.call(`POST secrets/${secret.id}/trash`, { baseVersion: 1 })
  expect(await open()).toMatchObject({ error: expect.any(String) })
  expect(await ann.call('GET secrets')).toEqual({ items: [] })
})

test('no link outlives its secret or the right to make it, also if the service ends meanwhile', async () => {
  const app = await startApp('kim', 'secrets:own:read', 'secrets:own:write', 'secrets:share')
  const { id } = await app.call('POST secrets', { payload: { password: 'battery' } })
  await app.call(`POST secrets/${id}/shares`, {})
  await sql`CREATE TRIGGER ending BEFORE DELETE ON secretShare BEGIN SELECT RAISE(ABORT, 'ending'); END`.execute(
    database,
  )
  await app.call(`POST secrets/${id}/trash`, { baseVersion: 1 })
  await expect(installApp(database, app.ownerId, consentTo('secrets:own:read'))).rejects.toThrow('ending')
  await sql`DROP TRIGGER ending`.execute(database)
  expect(await app.call(`GET secrets/${id}/shares`)).toMatchObject({ items: [{ viewsLeft: 1 }] })
})

test('a secret that is sent again, as its answer was lost, is there once', async () => {
  const secret = { id: crypto.randomUUID(), payload: { password: 'battery' } }
  const { version } = await ann.call('POST secrets', secret)
  expect(await ann.call('POST secrets', secret)).toMatchObject({ id: secret.id, version })
  expect((await ann.call('GET secrets')).items).toHaveLength(1)
  const change = { payload: { password: 'staple' }, baseVersion: version }
  for (let count = 0; count < 2; count++) {
    expect(await ann.call(`PATCH secrets/${secret.id}`, change)).toMatchObject({ version: version + 1 })
  }
  const other = { payload: { password: 'horse' }, baseVersion: version }
  expect(await ann.call(`PATCH secrets/${secret.id}`, other)).toBe('VERSION_CONFLICT')
  // Nobody gets the secret of another App by its id.
  const { call } = await startApp('hal', 'secrets:own:read', 'secrets:own:write')
  expect(await call('POST secrets', secret)).toBe('SECRET_NOT_FOUND')
})

test('what was not granted is refused', async () => {
  const { call } = await startApp('fay')
  expect(await call('GET secrets')).toBe('CAPABILITY_DENIED')
  expect(await call('POST ai/generate', { prompt: 'Hi' })).toBe('CAPABILITY_DENIED')
  expect(await call('POST ai/availability', { feature: 'chat' })).toMatchObject({ available: false })
})

test('an App speaks with the model of its user', async () => {
  expect(await ann.call('POST ai/availability', { feature: 'chat' })).toMatchObject({ available: true })
  const { text } = await ann.call('POST ai/generate', { prompt: 'Beans?' })
  const stream = await ann.send('ai/generate-stream', { method: 'POST', body: '{"prompt":"Beans?"}' })
  const records = (await stream.text())
    .trim()
    .split('\n')
    .map((line) => JSON.parse(line))
  expect(records.at(-1)).toEqual({ type: 'done', text })
  expect(
    records
      .slice(0, -1)
      .map(({ delta }) => delta)
      .join(''),
  ).toBe(text)
})

test('an App reaches granted domains, and reads a page without what stands around it', async () => {
  const page = `<html lang="en"><title>Beans</title><body><nav><a href="/">Home</a></nav><article><h1>Sow</h1>
    <p>In <b>May</b>, see <a href="/peas">peas</a>.<ul><li>deep</ul><img src="a.png" alt="A bean"><ol start="3"
    ><li><span><p>Two</p><p>more</p>words</span></ol><script>1</script>`
  const pages: Record<string, () => Response> = {
    'https://example.org/beans': () => new Response(page, { headers: { 'content-type': 'text/html' } }),
    'https://example.org/deep': () =>
      new Response('<div>'.repeat(100_000), { headers: { 'content-type': 'text/html' } }),
    'https://example.org/100%.png': () => new Response('a', { headers: { 'content-type': 'image/png' } }),
    'https://example.org/away': () => Response.redirect('https://example.com/beans', 302),
    'https://example.org/inside': () => Response.redirect('https://127.0.0.1/', 302),
  }
  const { fetch: reach } = globalThis
  vi.spyOn(globalThis, 'fetch').mockImplementation(
    async (target, init) => pages[String(target)]?.() ?? reach(target, init),
  )
  const lookup = async () => [{ address: '93.184.216.34', family: 4 }]
  vi.spyOn(dns, 'lookup').mockImplementation(lookup as unknown as typeof dns.lookup)

  const extract = (url: string) => ann.call('POST content/extract', { url })
  expect(await extract('https://example.org/beans')).toMatchObject({
    title: 'Beans',
    lang: 'en',
    contentMarkdown:
      '# Sow\n\nIn **May**, see [peas](https://example.org/peas).\n\n* deep\n\n![A bean](https://example.org/a.png)\n\n3. Two more words\n',
    images: [{ url: 'https://example.org/a.png', source: 'content', alt: 'A bean' }],
    provenance: { redirects: 0, trust: 'UNTRUSTED' },
  })
  expect(await extract('https://example.org/deep')).toBe('UNREADABLE_PAGE')
  expect(await extract('https://example.com/beans')).toBe('DOMAIN_DENIED')
  expect(await extract('https://example.org/away')).toBe('DOMAIN_DENIED')
  expect(await extract('https://example.org/inside')).toBe('DOMAIN_DENIED')
  expect(await extract('http://example.org/beans')).toBe('INVALID_REQUEST')
  const { id: entityId } = await ann.call('POST entities', { typeKey: 'bean', data: { name: 'a' } })
  const picture = await ann.call('POST assets/import', { entityId, url: 'https://example.org/100%.png' })
  expect(picture).toMatchObject({ asset: { fileName: '100%.png' } })
  vi.restoreAllMocks()
})
