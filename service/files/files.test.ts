import { randomUUID } from 'node:crypto'
import { existsSync, mkdtempSync, readdirSync, rmSync, utimesSync, writeFileSync } from 'node:fs'
import promises from 'node:fs/promises'
import { syncBuiltinESMExports } from 'node:module'
import { tmpdir } from 'node:os'
import { basename, join } from 'node:path'
import { Readable } from 'node:stream'
import sharp from 'sharp'
import { expect, test, vi } from 'vitest'
import { openDatabase } from '../database/openDatabase.ts'
import { call } from '../imports/testImports.ts'
import { startService, type Visitor } from '../testService.ts'
import { FileStore } from './FileStore.ts'

const service = await startService({ maxUploadMegabytes: 1 })
const ada = await service.visitor().signUp('ada@example.com')
const bob = await service.visitor().signUp('bob@example.com')

const storedFiles = () =>
  readdirSync(join(service.dataFolder, 'files'), { recursive: true, withFileTypes: true }).filter((entry) =>
    entry.isFile(),
  )

function upload(visitor: Visitor, file: File, fields: Record<string, string> = {}) {
  const form = new FormData()
  for (const [name, value] of Object.entries(fields)) form.set(name, value)
  form.set('file', file)
  return visitor.fetch('/api/file/upload', { method: 'POST', body: form })
}

async function stored(file: File): Promise<string> {
  return (await (await upload(ada, file)).json()).filePath
}

test('a file comes back as it was, under its own name', async () => {
  const answer = await (await upload(ada, new File(['喵'], '../小 "猫".TXT', { type: 'text/plain' }))).json()
  expect(answer).toEqual({
    id: expect.any(String),
    fileName: '小 "猫".TXT',
    filePath: expect.stringMatching(/^\/api\/file\/[\w-]+\.txt$/),
    type: 'text/plain',
    size: 3,
    folderId: null,
  })
  const shown = await ada.fetch(`${answer.filePath}?token=session:unknown`)
  expect(await shown.text()).toBe('喵')
  const saved = await ada.fetch(`${answer.filePath}?download=true&token=`)
  expect(saved.headers.get('content-disposition')).toBe(
    `attachment; filename*=UTF-8''${encodeURIComponent('小 "猫".TXT')}`,
  )
})

test("a file that is sent again under its id is stored once, and never in place of a stranger's", async () => {
  const id = randomUUID()
  const send = async (visitor: Visitor) => {
    const answer = await upload(visitor, new File(['喵'], 'cat.txt'), { id })
    return { status: answer.status, ...(await answer.json()) }
  }
  const before = storedFiles().length
  const [first, second] = await Promise.all([send(ada), send(ada)])
  expect(second).toEqual(first)
  expect(first).toMatchObject({ status: 200, id })
  await call(ada, 'attachment.deleteMany', { ids: [id] })
  expect(await send(ada)).toEqual(first)
  expect(await call(ada, 'attachment.list', { query: 'cat' }), 'not in the trash').toMatchObject({
    items: [{ id }],
  })
  const folder: { id: string } = await call(ada, 'resourceFolder.create', { name: 'Cats', parentPath: '' })
  await call(ada, 'attachment.move', { ids: [id], folderId: folder.id })
  await call(ada, 'resourceFolder.delete', { id: folder.id })
  await send(ada)
  expect(await call(ada, 'resourceFolder.tree'), 'back with its folder').toMatchObject([{ path: 'Cats' }])
  expect(await send(bob)).toMatchObject({ status: 409 })
  expect(await (await ada.fetch(first.filePath)).text()).toBe('喵')
  expect(storedFiles()).toHaveLength(before + 1)
})

test('who removes a file from one note hears whether another one keeps it', async () => {
  const path = await stored(new File(['plan'], 'plan.png'))
  const other: { id: string } = await call(ada, 'note.create', { content: `![](${path})` })
  const remove = async () => (await ada.post('/api/file/delete', { attachment_path: path })).json()
  expect(await remove()).toEqual({ isKept: true })
  await call(ada, 'note.update', { id: other.id, baseVersion: 1, content: 'Beans' })
  expect(await remove()).toEqual({ isKept: false })
})

test('nobody but its owner sees a file or removes it', async () => {
  const path = await stored(new File(['diary'], 'diary.txt'))
  expect((await bob.fetch(path)).status).toBe(404)
  expect((await service.visitor().fetch(path)).status).toBe(401)
  expect((await bob.post('/api/file/delete', { attachment_path: path })).status).toBe(200)
  expect(await (await ada.fetch(path)).text()).toBe('diary')

  const before = storedFiles().length
  const remove = () => ada.post('/api/file/delete', { attachment_path: path })
  expect([(await remove()).status, (await remove()).status]).toEqual([200, 200])
  expect((await ada.fetch(path)).status).toBe(404)
  expect(storedFiles()).toHaveLength(before - 1)
})

test('a file that is removed from a note stays if its text shows it by now', async () => {
  const path = await stored(new File(['tree'], 'tree.png', { type: 'image/png' }))
  const note = await call<{ id: string }>(ada, 'note.create', { content: `![](${path})` })
  await ada.post('/api/file/delete', { attachment_path: path, note_id: note.id })
  expect((await ada.fetch(path)).status).toBe(200)
})

test('players get the part they ask for', async () => {
  const path = await stored(new File(['0123456789'], 'song.mp3', { type: 'audio/mpeg' }))
  const part = await ada.fetch(path, { headers: { range: 'bytes=2-4' } })
  expect([part.status, part.headers.get('content-range'), await part.text()]).toEqual([
    206,
    'bytes 2-4/10',
    '234',
  ])
  const outside = await ada.fetch(path, { headers: { range: 'bytes=10-' } })
  expect([outside.status, outside.headers.get('content-range')]).toEqual([416, 'bytes */10'])
  const changed = await ada.fetch(path, { headers: { range: 'bytes=2-4', 'if-range': '"another"' } })
  expect([changed.status, await changed.text()]).toEqual([200, '0123456789'])
  const known = await ada.fetch(path, { headers: { 'if-none-match': changed.headers.get('etag') ?? '' } })
  expect(known.status).toBe(304)
})

test.each([
  ['page.html', 'text/html', 'sandbox'],
  ['drawing.svg', 'image/svg+xml', 'sandbox'],
  ['page.xhtml', 'application/xhtml+xml', 'sandbox'],
  ['unknown', '', 'sandbox'],
  ['paper.pdf', 'application/pdf', null],
  ['photo.png', 'image/png', null],
])('scripts in %s do not run on the address of the notes', async (name, type, policy) => {
  const shown = await ada.fetch(await stored(new File(['<script>'], name, { type })))
  expect(shown.headers.get('content-security-policy')).toBe(policy)
  expect(shown.headers.get('x-content-type-options')).toBe('nosniff')
})

test('a photo has a small copy, and what cannot be shrunk stands for itself', async () => {
  const pixels = { create: { width: 3000, height: 1500, channels: 3, background: 'tomato' } } as const
  const photo = new Uint8Array(await sharp(pixels).jpeg().toBuffer())
  const path = await stored(new File([photo], 'photo.jpg', { type: 'image/jpeg' }))
  const copies = ['thumbnail', 'thumbnail', 'page', 'preview'].map(async (kind) => {
    const copy = await ada.fetch(`${path}?${kind}=true`)
    const { format, width, height } = await sharp(await copy.arrayBuffer()).metadata()
    const [, name] = copy.headers.get('content-disposition')?.split("''") ?? []
    return [name, copy.headers.get('content-type'), format, width, height]
  })
  expect(await Promise.all(copies)).toEqual([
    ['photo.webp', 'image/webp', 'webp', 800, 400],
    ['photo.webp', 'image/webp', 'webp', 800, 400],
    ['photo.webp', 'image/webp', 'webp', 1600, 800],
    ['photo.jpg', 'image/jpeg', 'jpeg', 1200, 600],
  ])
  const frames = { width: 2, height: 4, pageHeight: 2, channels: 3 } as const
  const moving = await sharp(Buffer.alloc(24).fill(255, 12), { raw: frames }).webp().toBuffer()
  const sticker = await stored(new File([new Uint8Array(moving)], 'sticker.webp', { type: 'image/webp' }))
  const shown = await (await ada.fetch(`${sticker}?page=true`)).arrayBuffer()
  expect((await sharp(shown).metadata()).pages).toBe(2)
  const broken = await stored(new File(['no picture'], 'photo.png', { type: 'image/png' }))
  expect(await (await ada.fetch(`${broken}?thumbnail=true`)).text()).toBe('no picture')
})

test('a small copy that a power cut has emptied is made anew', async () => {
  const pixels = { create: { width: 20, height: 20, channels: 3, background: 'tomato' } } as const
  const photo = new Uint8Array(await sharp(pixels).png().toBuffer())
  const path = await stored(new File([photo], 'photo.png', { type: 'image/png' }))
  const sizeOfCopy = async () => (await (await ada.fetch(`${path}?thumbnail=true`)).arrayBuffer()).byteLength
  const size = await sizeOfCopy()
  writeFileSync(join(service.dataFolder, 'thumbnails', `${basename(path)}.webp`), '')
  expect(await sizeOfCopy()).toBe(size)
})

test('a drawing that calls itself a photo does not show the pictures beside it', async () => {
  const pixels = { create: { width: 20, height: 20, channels: 3, background: 'tomato' } } as const
  const photo = new Uint8Array(await sharp(pixels).png().toBuffer())
  const neighbour = await stored(new File([photo], 'neighbour.png', { type: 'image/png' }))
  const drawing = `<svg xmlns="http://www.w3.org/2000/svg" width="20" height="20">
    <image href="${neighbour.split('/').at(-1)}" width="20" height="20"/></svg>`
  const path = await stored(new File([drawing], 'photo.png', { type: 'image/png' }))
  expect(await (await ada.fetch(`${path}?thumbnail=true`)).text()).toBe(drawing)
})

test('an upload that fails says why and leaves nothing behind', async () => {
  const before = storedFiles().length
  const large = new File([new Uint8Array(8_000_000)], 'film.mp4', { type: 'video/mp4' })
  const refused = await upload(ada, large)
  expect([refused.status, (await refused.json()).error]).toEqual([413, 'A file may have at most 1 MB'])
  expect((await upload(service.visitor(), large)).status).toBe(401)

  const head = '--x\r\ncontent-disposition: form-data; name="file"; filename="a.txt"\r\n\r\n'
  for (const body of [
    '',
    `${head}cut off`,
    `${head}whole\r\n--x\r\ncontent-disposition: form-data; name="a`,
  ]) {
    const headers = { 'content-type': 'multipart/form-data; boundary=x' }
    expect((await ada.fetch('/api/file/upload', { method: 'POST', headers, body })).status).toBe(400)
  }
  expect(storedFiles()).toHaveLength(before)
})

test('an upload that breaks off leaves nothing behind', async () => {
  const before = storedFiles().length
  const leaving = new AbortController()
  const begin =
    '--x\r\ncontent-disposition: form-data; name="file"; filename="film.mp4"\r\n\r\nthe first scene'
  const body = new ReadableStream({ start: (film) => film.enqueue(new TextEncoder().encode(begin)) })
  const headers = { 'content-type': 'multipart/form-data; boundary=x' }
  const init = { method: 'POST', headers, body, duplex: 'half', signal: leaving.signal } as const
  const sending = ada.fetch('/api/file/upload', init)
  await vi.waitFor(() => expect(storedFiles()).toHaveLength(before + 1))
  leaving.abort()
  await expect(sending).rejects.toThrow()
  await vi.waitFor(() => expect(storedFiles()).toHaveLength(before))
})

test('half a file goes after a day, and a file that the database does not know after a month, unless it comes back', async () => {
  const path = await stored(new File(['kept'], 'kept.txt'))
  const half = join(service.dataFolder, 'files', 'arriving', 'half.txt')
  writeFileSync(half, 'left')
  const database = openDatabase(service.dataFolder)
  /** As with a database from another backup. */
  const rename = (from: string, to: string) =>
    database.updateTable('file').set({ storedAs: to }).where('storedAs', '=', from).execute()
  const restartAfter = async (hours: number) => {
    vi.useFakeTimers({ toFake: ['Date'], now: Date.now() + hours * 3_600_000 })
    await service.restart()
    vi.useRealTimers()
  }
  const contentAfter = async (hours: number) => {
    await rename(basename(path), 'unknown')
    await restartAfter(25)
    await restartAfter(hours)
    await rename('unknown', basename(path))
    await service.restart()
    const answer = await ada.fetch(path)
    return answer.ok ? answer.text() : answer.status
  }

  await service.restart()
  expect(existsSync(half)).toBe(true)
  expect(await contentAfter(20 * 24)).toBe('kept')
  expect(existsSync(half)).toBe(false)
  expect(await contentAfter(40 * 24)).toBe(404)
  await database.destroy()
})

test('an old file that the database does not know stays for a month, also on a drive where moved files keep their ctime', async () => {
  const folder = mkdtempSync(join(tmpdir(), 'quenzo-files-'))
  const database = openDatabase(folder)
  const files = new FileStore(database, folder)
  const name = await files.save(Readable.from(['kept']), 'kept.txt')
  const long = new Date(Date.now() - 40 * 86_400_000)
  utimesSync(join(folder, 'files', name), long, long)
  const { stat } = promises
  const spied = vi.spyOn(promises, 'stat').mockImplementation(async (path) => {
    const found = await stat(path)
    return Object.assign(found, { ctimeMs: found.mtimeMs })
  })
  syncBuiltinESMExports()
  for (let round = 0; round < 2; round++) await files.clearAway(async () => new Set())
  spied.mockRestore()
  syncBuiltinESMExports()
  expect(readdirSync(join(folder, 'files', 'unknown'))).toEqual([name])
  await database.destroy()
  rmSync(folder, { recursive: true })
})
