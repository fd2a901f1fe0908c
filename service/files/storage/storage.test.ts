import { once } from 'node:events'
import { existsSync, readdirSync } from 'node:fs'
import { createServer } from 'node:http'
import type { AddressInfo } from 'node:net'
import { join } from 'node:path'
import { buffer } from 'node:stream/consumers'
import { afterAll, expect, test, vi } from 'vitest'
import { openDatabase } from '../../database/openDatabase.ts'
import { call } from '../../imports/testImports.ts'
import { startService } from '../../testService.ts'
import { FileStore } from '../FileStore.ts'
import { chooseStorage } from './StoragePlaces.ts'

/** A bucket in memory that speaks what the client asks of an object store. */
const bucket = new Map<string, Buffer>()
let storeAnswers = Promise.resolve()
let validKey = 'me'
const store = createServer(async (request, response) => {
  await storeAnswers
  const path = request.url ?? ''
  const answer = (status: number, body?: Buffer) => response.writeHead(status).end(body)
  if (!request.headers.authorization?.startsWith(`AWS4-HMAC-SHA256 Credential=${validKey}/`)) {
    return answer(403, Buffer.from('<Error><Code>AccessDenied</Code><Message>Wrong key</Message></Error>'))
  }
  if (request.method === 'PUT') {
    const source = request.headers['x-amz-copy-source']
    const content = source ? bucket.get(String(source)) : await buffer(request)
    if (content) bucket.set(path, content)
    return answer(content ? 200 : 404)
  }
  const content = bucket.get(path)
  if (!content) return answer(404)
  if (request.method === 'DELETE') return bucket.delete(path) && answer(204)
  if (request.method === 'HEAD') return response.writeHead(200, { 'content-length': content.length }).end()
  const [, start, end] = /^bytes=(\d+)-(\d+)$/.exec(request.headers.range ?? '') ?? []
  answer(206, content.subarray(Number(start), Number(end) + 1))
}).listen(0)
await once(store, 'listening')
afterAll(() => store.close())
const endpoint = `http://localhost:${(store.address() as AddressInfo).port}`

const service = await startService()
const ada = await service.visitor().signUp('ada@example.com')
const database = openDatabase(service.dataFolder)
afterAll(() => database.destroy())
await database.updateTable('user').set({ role: 'superadmin' }).execute()

const set = async (settings: Record<string, string>) => {
  for (const [key, value] of Object.entries(settings)) {
    expect((await ada.post('/trpc/config.set', { json: { key, value } })).ok).toBe(true)
  }
}

async function upload(content: string) {
  const form = new FormData()
  form.set('file', new File([content], `${content}.txt`, { type: 'text/plain' }))
  return ada.fetch('/api/file/upload', { method: 'POST', body: form })
}

const stored = async (content: string): Promise<string> => (await (await upload(content)).json()).filePath
const read = async (path: string, headers = {}) => (await ada.fetch(path, { headers })).text()

test('each file opens where it lies, whatever the settings say later', async () => {
  const onDisk = await stored('disk')
  const keys = { s3AccessKeyId: 'me', s3AccessKeySecret: 'secret' }
  await set({
    objectStorage: 's3',
    s3Endpoint: endpoint,
    s3Bucket: 'notes',
    s3CustomPath: '/my files/',
    ...keys,
  })
  const inStore = await stored('store')
  expect([...bucket.keys()]).toEqual([inStore.replace('/api/file/', '/notes/my%20files/')])
  await set({ objectStorage: 'local', localCustomPath: '../photos/2026' })
  const inFolder = await stored('folder')
  expect(readdirSync(join(service.dataFolder, 'storage', 'photos', '2026'))).toHaveLength(1)

  for (const [path, content] of [
    [onDisk, 'disk'],
    [inStore, 'store'],
    [inFolder, 'folder'],
  ] as const) {
    expect(await read(path)).toBe(content)
    expect(await read(path, { range: 'bytes=1-2' })).toBe(content.slice(1, 3))
    await ada.post('/api/file/delete', { attachment_path: path })
    expect((await ada.fetch(path)).status).toBe(404)
  }
  expect(bucket.size).toBe(0)
  expect(readdirSync(join(service.dataFolder, 'storage', 'photos', '2026'))).toEqual([])
})

test('while the store does not answer, the recycle bin is emptied and the service starts, and the files go later', async () => {
  const keys = { s3AccessKeyId: 'me', s3AccessKeySecret: 'secret' }
  await set({ objectStorage: 's3', s3Endpoint: endpoint, s3Bucket: 'notes', ...keys })
  const { id } = await (await upload('old')).json()
  const note = await call<{ id: string }>(ada, 'note.create', { content: 'old', attachmentIds: [id] })
  await call(ada, 'note.trash', { id: note.id })

  const { promise, resolve } = Promise.withResolvers<void>()
  storeAnswers = promise
  const start = performance.now()
  await call(ada, 'note.emptyTrash', { deleteAttachments: true })
  await database.updateTable('storedFile').set({ createdAt: 0 }).execute()
  await service.restart()
  expect(performance.now() - start).toBeLessThan(10_000)
  resolve()
  await expect.poll(() => bucket.size).toBe(0)
})

test('a file that takes hours into the store is there in the end', async () => {
  const keys = { s3AccessKeyId: 'me', s3AccessKeySecret: 'secret' }
  await set({ objectStorage: 's3', s3Endpoint: endpoint, s3Bucket: 'notes', ...keys })
  const { promise, resolve } = Promise.withResolvers<void>()
  storeAnswers = promise
  const sending = stored('film')
  const entered = () => database.selectFrom('storedFile').selectAll().execute()
  await expect.poll(entered).toHaveLength(1)
  const files = new FileStore(database, service.dataFolder)
  vi.useFakeTimers({ toFake: ['Date'], now: Date.now() + 5 * 3_600_000 })
  await files.clearAway(async () => new Set())
  vi.useRealTimers()
  resolve()
  expect(await read(await sending)).toBe('film')
})

test('files open with the new keys of their store, before anybody uploads another one', async () => {
  const keys = { s3AccessKeyId: 'me', s3AccessKeySecret: 'secret' }
  await set({ objectStorage: 's3', s3Endpoint: endpoint, s3Bucket: 'notes', ...keys })
  const film = await stored('film')
  validKey = 'new'
  await set({ s3AccessKeyId: 'new', s3CustomPath: '/elsewhere/' })
  expect(await read(film)).toBe('film')
  validKey = 'me'
})

test.each([
  ['http://localhost:1', 'The file storage does not answer. Please try again later.', 'fetch failed', 503],
  [
    endpoint,
    "The file storage refuses this. The service's log says why.",
    '403 AccessDenied: Wrong key',
    500,
  ],
])(
  'an upload to %s fails in words, with the reason in the log, and leaves nothing',
  async (s3Endpoint, words, reason, status) => {
    const keys = { s3AccessKeyId: 'me', s3AccessKeySecret: 'secret' }
    await set({ objectStorage: 's3', s3Endpoint: endpoint, s3Bucket: 'notes', ...keys })
    const film = await stored('film')
    const log = vi.spyOn(console, 'error').mockReturnValue()
    await set({ objectStorage: 's3', s3Endpoint, s3AccessKeyId: 'other' })
    const refused = await upload('lost')
    expect([refused.status, (await refused.json()).error]).toEqual([502, words])
    expect(log.mock.calls.join()).toContain(reason)
    // Exports ask again for what is there once the storage answers.
    const { placeId } = await database
      .selectFrom('storedFile')
      .select('placeId')
      .orderBy('createdAt', 'desc')
      .executeTakeFirstOrThrow()
    await database.updateTable('storedFile').set({ placeId }).execute()
    expect((await ada.fetch(film)).status).toBe(status)
    log.mockRestore()
    expect(readdirSync(join(service.dataFolder, 'files', 'arriving'))).toEqual([])
    expect(existsSync(join(service.dataFolder, 'files', 'lost.txt'))).toBe(false)
  },
)

test('files stay on the disk until the store is fully named', () => {
  const settings = {
    objectStorage: 's3',
    s3Endpoint: 'store.example',
    s3Bucket: 'notes',
    s3AccessKeyId: 'me',
  }
  expect(chooseStorage(settings)).toBeUndefined()
  expect(chooseStorage({ ...settings, s3AccessKeySecret: 'secret' })?.address).toMatchObject({
    endpoint: 'https://store.example',
  })
})
