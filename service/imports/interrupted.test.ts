import { existsSync, readdirSync, rmSync, symlinkSync } from 'node:fs'
import { join } from 'node:path'
import { DatabaseSync } from 'node:sqlite'
import { setImmediate, setTimeout } from 'node:timers/promises'
import { strToU8, zipSync } from 'fflate'
import { expect, test, vi } from 'vitest'
import type { ImportJob, ImportUploadSession } from '../../src/contracts/transfer/importJob.ts'
import { FileStore } from '../files/FileStore.ts'
import { fillDisk } from '../testFullDisk.ts'
import { startService, type Visitor } from '../testService.ts'
import { allNotes, call, importArchive, settled, upload } from './testImports.ts'

const service = await startService()

const notes = Array.from({ length: 100 }, (_, index) => [
  `${index}.md`,
  strToU8(`![](${index}.png) [next](${(index + 1) % 100}.md)`),
])
const pictures = notes.map((_, index) => [`${index}.png`, strToU8('picture')])
const archive = zipSync(Object.fromEntries([...notes, ...pictures]))

const detail = (visitor: Visitor, jobId: string) => call<ImportJob>(visitor, 'import.detail', { jobId })

/** Starts an import and waits until it is under way. */
async function begin(visitor: Visitor, source = archive) {
  const { id } = await upload(visitor, 'GENERIC', source)
  await call(visitor, 'import.confirm', { jobId: id })
  while ((await detail(visitor, id)).importedNoteCount < 20) await setTimeout(5)
  return id
}

/** Between two transactions of the service, which runs in this thread. */
async function changeDatabase(sql: string) {
  const database = new DatabaseSync(join(service.dataFolder, 'quenzo.sqlite'), { timeout: 0 })
  for (let isDone = false; !isDone; await setImmediate()) {
    try {
      database.exec(sql)
      isDone = true
    } catch {}
  }
  database.close()
}

test('an import goes on after a restart, and writes nothing twice', async () => {
  const visitor = await service.visitor().signUp('a@example.com')
  const id = await begin(visitor)
  await service.restart()
  expect((await detail(visitor, id)).status).toMatch(/IMPORT/)
  expect(await settled(visitor, id)).toMatchObject({
    status: 'COMPLETED',
    importedNoteCount: 100,
    importedAssetCount: 100,
    skippedNoteCount: 0,
  })
  const imported = await allNotes(visitor)
  expect(new Set(imported.map(({ content }) => content)).size).toBe(100)
  expect(imported.every(({ attachments }) => attachments.length === 1)).toBe(true)
  expect(imported.every(({ references }) => references.length === 1)).toBe(true)
  await expect.poll(() => readdirSync(join(service.dataFolder, 'imports'))).toEqual([])
})

test('a damaged file from before a restart is named at the end', async () => {
  const files = Object.fromEntries([...notes, ...pictures])
  const damaged = zipSync({ ...files, '0.png': [strToU8('broken'), { level: 0 }] })
  damaged[Buffer.from(damaged).indexOf('broken')] = 0
  const visitor = await service.visitor().signUp('i@example.com')
  const id = await begin(visitor, damaged)
  await service.restart()
  expect(await settled(visitor, id)).toMatchObject({
    errorCode: 'IMPORT_INCOMPLETE',
    importedNoteCount: 100,
    importedAssetCount: 99,
  })
})

test('an import that met a full disk goes on by itself once there is room', async () => {
  const visitor = await service.visitor().signUp('f@example.com')
  const id = await begin(visitor)
  const logged = vi.spyOn(console, 'error').mockReturnValue()
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] })
  const failing = "BEFORE UPDATE ON importJob BEGIN SELECT RAISE(ABORT, 'disk is full'); END"
  await changeDatabase(`CREATE TRIGGER full ${failing}`)
  // The failure of a note, and that of writing it down.
  while (logged.mock.calls.length < 2) await setImmediate()
  expect((await detail(visitor, id)).status).toBe('IMPORTING')
  await changeDatabase('DROP TRIGGER full')
  vi.advanceTimersByTime(60_000)
  vi.useRealTimers()
  logged.mockRestore()
  expect(await settled(visitor, id)).toMatchObject({ status: 'COMPLETED', importedNoteCount: 100 })
})

test('on a full disk, deleting something gives an import nothing of what is reserved for deletions', async () => {
  const visitor = await service.visitor().signUp('k@example.com')
  const former = await importArchive(visitor, 'GENERIC', { 'a.md': strToU8('a') })
  const id = await begin(visitor)
  const logged = vi.spyOn(console, 'error').mockReturnValue()
  fillDisk()
  const failures = (count: number) => expect.poll(() => logged.mock.calls.length).toBe(count)
  // The failure of a note, and that of writing it down.
  await failures(2)
  const { importedNoteCount } = await detail(visitor, id)
  await call(visitor, 'import.deleteImportedData', { jobId: former.id })
  await failures(4)
  expect(await detail(visitor, id)).toMatchObject({ status: 'IMPORTING', importedNoteCount })
  await call(visitor, 'import.cancel', { jobId: id })
  logged.mockRestore()
})

test('on a full disk, archives that nobody came back to are deleted and make room', async () => {
  const visitor = await service.visitor().signUp('n@example.com')
  const { id } = await upload(visitor, 'GENERIC', archive)
  await changeDatabase(`UPDATE importJob SET changedAt = 0 WHERE id = '${id}'`)
  fillDisk()
  const logged = vi.spyOn(console, 'error').mockReturnValue()
  await service.restart()
  await expect.poll(() => existsSync(join(service.dataFolder, 'imports', id))).toBe(false)
  logged.mockRestore()
})

test('an import that was running at two crashes in a row begins a third time only when it is tried again', async () => {
  const visitor = await service.visitor().signUp('j@example.com')
  const id = await begin(visitor)
  // As if the service had no time to end.
  const crash = "status = 'IMPORTING', errorCode = OLD.errorCode"
  await changeDatabase(`CREATE TRIGGER crash AFTER UPDATE ON importJob WHEN NEW.status = 'IMPORT_QUEUED'
    BEGIN UPDATE importJob SET ${crash} WHERE id = NEW.id; END`)
  await service.restart()
  expect((await detail(visitor, id)).status).toBe('IMPORTING')
  await service.restart()
  expect((await detail(visitor, id)).status).toBe('FAILED')
  await changeDatabase('DROP TRIGGER crash')
  await call(visitor, 'import.retry', { jobId: id })
  expect(await settled(visitor, id)).toMatchObject({ status: 'COMPLETED', importedNoteCount: 100 })
})

test('an import that takes too long lets the next one begin, and goes on when it is tried again', async () => {
  const visitor = await service.visitor().signUp('g@example.com')
  const logged = vi.spyOn(console, 'error').mockReturnValue()
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] })
  const { id } = await upload(visitor, 'GENERIC', archive)
  await call(visitor, 'import.confirm', { jobId: id })
  while ((await detail(visitor, id)).status !== 'IMPORTING') await setImmediate()
  vi.advanceTimersByTime(601_000)
  vi.useRealTimers()
  expect(await settled(visitor, id)).toMatchObject({ status: 'FAILED' })
  logged.mockRestore()
  const other = await service.visitor().signUp('h@example.com')
  const note = { 'a.md': strToU8('a') }
  expect(await importArchive(other, 'GENERIC', note)).toMatchObject({ status: 'COMPLETED' })
  await call(visitor, 'import.retry', { jobId: id })
  expect(await settled(visitor, id)).toMatchObject({ status: 'COMPLETED', importedNoteCount: 100 })
})

test('files may take longer to their storage than an archive may be read', async () => {
  const visitor = await service.visitor().signUp('l@example.com')
  const { adopt } = FileStore.prototype
  const storing = vi.spyOn(FileStore.prototype, 'adopt').mockImplementation(function (
    this: FileStore,
    ...file
  ) {
    vi.advanceTimersByTime(601_000)
    return adopt.apply(this, file)
  })
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] })
  const job = await importArchive(visitor, 'GENERIC', archive)
  vi.useRealTimers()
  storing.mockRestore()
  expect(job).toMatchObject({ status: 'COMPLETED', importedAssetCount: 100 })
})

test('a cancelled import writes no more, its archive is gone, and its notes can be removed', async () => {
  const visitor = await service.visitor().signUp('b@example.com')
  const id = await begin(visitor)
  expect(await call(visitor, 'import.cancel', { jobId: id })).toMatchObject({ status: 'CANCELLED' })
  const { length } = await allNotes(visitor)
  await setTimeout(200)
  expect(await allNotes(visitor)).toHaveLength(length)
  await expect.poll(() => readdirSync(join(service.dataFolder, 'imports'))).toEqual([])
  const remove = () => call(visitor, 'import.deleteImportedData', { jobId: id })
  await remove()
  expect(await allNotes(visitor)).toEqual([])
  await expect(remove()).rejects.toThrow('gone on meanwhile')
})

test('what a failed import has brought can still be removed when its archive has expired', async () => {
  const visitor = await service.visitor().signUp('r@example.com')
  const id = await begin(visitor)
  await call(visitor, 'import.cancel', { jobId: id })
  await changeDatabase(`UPDATE importJob SET status = 'FAILED', changedAt = 0 WHERE id = '${id}'`)
  await service.restart()
  await expect.poll(async () => (await detail(visitor, id)).status).toBe('EXPIRED')
  await call(visitor, 'import.deleteImportedData', { jobId: id })
  expect(await allNotes(visitor)).toEqual([])
})

test('an import that fails halfway and is repeated brings each note once, and no link leads nowhere', async () => {
  const visitor = await service.visitor().signUp('e@example.com')
  await call(visitor, 'import.cancel', { jobId: await begin(visitor) })
  await changeDatabase("UPDATE importJob SET status = 'FAILED' WHERE status = 'CANCELLED'")
  const { length } = await allNotes(visitor)
  expect(length).toBeLessThan(100)
  expect(await importArchive(visitor, 'GENERIC', archive)).toMatchObject({
    importedNoteCount: 100 - length,
    skippedNoteCount: length,
  })
  const all = await allNotes(visitor)
  const ids = new Set(all.map(({ id }) => id))
  expect(ids.size).toBe(100)
  const links = all.map(({ content }) => /detail\?id=([\w-]+)/.exec(content)?.[1] ?? '')
  expect(links.filter((id) => !ids.has(id))).toEqual([])
  expect(all.every(({ references }) => references.length === 1)).toBe(true)

  const copies = await importArchive(visitor, 'GENERIC', archive, { duplicatePolicy: 'MANUAL' })
  expect(copies).toMatchObject({ status: 'COMPLETED', importedNoteCount: 100 })
})

test('an upload needs all of its bytes, and the session that began it', async () => {
  const visitor = await service.visitor().signUp('c@example.com')
  const stranger = await service.visitor().signUp('d@example.com')
  const { job } = await call<ImportUploadSession>(visitor, 'import.createUpload', {
    clientRequestId: 'the same request',
    source: 'GENERIC',
    fileName: 'notes.zip',
    archiveSize: String(archive.length),
    contentType: 'application/zip',
  })
  const put = async (by: Visitor, body: Uint8Array<ArrayBuffer>, part = 1) =>
    (await by.fetch(`/api/import-upload/${job.id}/parts/${part}`, { method: 'PUT', body })).status
  const complete = (etag: string) =>
    call(visitor, 'import.completeUpload', { jobId: job.id, parts: [{ partNumber: 1, etag }] })

  expect(await put(visitor, archive.slice(1))).toBe(400)
  expect(await put(stranger, archive)).toBe(409)
  expect(await put(visitor, archive, 2)).toBe(409)
  await expect(complete('"x"')).rejects.toThrow('missing')
  await service.restart()
  expect(await put(visitor, archive)).toBe(200)
  const [part] = await call<{ etag: string }[]>(visitor, 'import.uploadedParts', { jobId: job.id })
  await complete(part?.etag ?? '')
  expect(await settled(visitor, job.id)).toMatchObject({ status: 'READY', detectedNoteCount: 100 })
})

test('an archive for which the disk has no room is refused, and leaves nothing there', async () => {
  const visitor = await service.visitor().signUp('m@example.com')
  const megabyte = 2 ** 20
  const begun = (megabytes: number) =>
    call<ImportUploadSession>(visitor, 'import.createUpload', {
      clientRequestId: crypto.randomUUID(),
      source: 'GENERIC',
      fileName: 'notes.zip',
      archiveSize: String(megabytes * megabyte),
      contentType: 'application/zip',
    })
  fillDisk(20 * megabyte)
  expect((await begun(11)).job.status).toBe('BLOCKED_ARCHIVE_SIZE')
  const unpacksToMore = zipSync({ 'a.md': strToU8('a'), 'a.bin': new Uint8Array(21 * megabyte) })
  expect((await upload(visitor, 'GENERIC', unpacksToMore)).status).toBe('BLOCKED_EXPANDED_SIZE')

  // Others have filled it meanwhile.
  const { job } = await begun(1)
  const folder = join(service.dataFolder, 'imports', job.id)
  rmSync(join(folder, 'archive'))
  symlinkSync('/dev/full', join(folder, 'archive'))
  fillDisk()
  const logged = vi.spyOn(console, 'error').mockReturnValue()
  const body = new Uint8Array(megabyte)
  const answer = await visitor.fetch(`/api/import-upload/${job.id}/parts/1`, { method: 'PUT', body })
  logged.mockRestore()
  expect(answer.status).toBe(507)
  expect((await detail(visitor, job.id)).status).toBe('BLOCKED_ARCHIVE_SIZE')
  expect(existsSync(folder)).toBe(false)
})

test('an import whose archive is missing, as after a backup was restored, is no longer offered', async () => {
  const visitor = await service.visitor().signUp('s@example.com')
  const [lost, kept] = [await upload(visitor, 'GENERIC', archive), await upload(visitor, 'GENERIC', archive)]
  await changeDatabase('UPDATE importJob SET changedAt = changedAt - 7200000')
  rmSync(join(service.dataFolder, 'imports', lost.id), { recursive: true })
  await service.restart()
  await expect.poll(async () => (await detail(visitor, lost.id)).status).toBe('EXPIRED')
  expect((await detail(visitor, kept.id)).status).toBe('READY')
})
