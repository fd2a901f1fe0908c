import { randomUUID } from 'node:crypto'
import { existsSync } from 'node:fs'
import { basename } from 'node:path'
import { sql } from 'kysely'
import { expect, test, vi } from 'vitest'
import { startCallers } from '../testCallers.ts'

const { as, database, signUp, upload } = startCallers()

/** A user without notes. */
let people = 0
function newcomer() {
  const name = `person ${++people}`
  return { name, api: as(name) }
}

test('a text that nobody writes is refused, and one that an import brought can still be edited', async () => {
  const { api } = newcomer()
  const long = 'a'.repeat(3_000_000)
  await expect(api.note.create({ content: long })).rejects.toThrow('2,000,000')
  const { id } = await api.note.create({ content: 'short' })
  await expect(api.note.update({ id, baseVersion: 1, content: long })).rejects.toThrow('2,000,000')
  await database.updateTable('note').set({ content: long }).where('id', '=', id).execute()
  const { content } = await api.note.update({ id, baseVersion: 1, content: `${long}!` })
  expect(content).toHaveLength(3_000_001)
})

test('what lists show of each note has a limit', async () => {
  const { api } = newcomer()
  const long = 'a'.repeat(100_001)
  const { id } = await api.note.create({ content: 'short', title: 'a'.repeat(1000) })
  await expect(api.note.create({ content: 'short', title: long })).rejects.toThrow('1,000 characters')
  await expect(api.note.update({ id, baseVersion: 1, title: long })).rejects.toThrow('1,000 characters')
  await expect(api.note.update({ id, baseVersion: 1, metadata: { long } })).rejects.toThrow('100,000')
})

test('a request that the browser repeats stores nothing twice', async () => {
  const api = await signUp('impatient')
  const [id, threadId, answerId, folderId] = [randomUUID(), randomUUID(), randomUUID(), randomUUID()]
  const twice = async (send: () => Promise<unknown>) => expect(await send()).toEqual(await send())
  await twice(() => api.note.create({ id, content: 'once' }))
  const stranger = newcomer().api
  await expect(stranger.note.create({ id, content: 'mine' })).rejects.toMatchObject({ code: 'CONFLICT' })
  await twice(() => api.comment.createThread({ id: threadId, noteId: id, scope: 'NOTE', content: 'once' }))
  const [thread] = await api.comment.list({ noteId: id })
  await twice(() =>
    api.comment.createMessage({ id: answerId, threadId: thread?.id ?? '', content: 'an answer' }),
  )
  await twice(() => api.resourceFolder.create({ id: folderId, parentPath: '', name: 'once' }))
  expect((await api.note.list({})).items).toHaveLength(1)
  expect(await api.comment.list({ noteId: id })).toMatchObject([
    { messages: [{ id: threadId }, { id: answerId }] },
  ])
  // Others can neither read nor change it by that.
  await expect(as('stranger').note.create({ id, content: 'mine' })).rejects.toThrow()
})

test('a note that is asked for many times at once is read once', async () => {
  const { api } = newcomer()
  const [first, second] = [await api.note.create({ content: 'a' }), await api.note.create({ content: 'b' })]
  const found = await api.note.listByIds({ ids: [second.id, first.id, second.id, second.id] })
  expect(found.map(({ content }) => content)).toEqual(['b', 'a'])
})

test('notes follow the clock when it is set back', async () => {
  const { api } = newcomer()
  vi.useFakeTimers({ toFake: ['Date'], now: Date.now() + 86_400_000 })
  await api.note.create({ content: 'tomorrow' })
  vi.useRealTimers()
  const { createdAt } = await api.note.create({ content: 'now' })
  expect(new Date(createdAt).getTime()).toBeLessThan(Date.now() + 1000)
})

test('a new note is whole, and its links leave out what does not exist', async () => {
  const { name, api } = newcomer()
  const stranger = await as('stranger').note.create({ content: 'mine' })
  const target = await api.note.create({ content: 'target' })
  await upload(name, 'plan.txt')
  const note = await api.note.create({
    content: 'see #work/plan, #idea and #idea',
    references: [target.id, 'gone', target.id, stranger.id],
    attachmentIds: ['gone', 'plan.txt'],
  })

  expect(note).toMatchObject({
    type: 'QUENZ',
    title: null,
    version: 1,
    tagPaths: ['work/plan', 'idea'],
    references: [{ toNoteId: target.id }],
    attachments: [
      { id: 'plan.txt', name: 'plan.txt', path: expect.stringMatching(/^\/api\/file\/.+\.txt$/) },
    ],
    historyCount: 0,
    createdAt: expect.any(Date),
  })
  expect(await api.note.get({ id: note.id })).toEqual(note)
  expect((await api.note.get({ id: target.id })).referencedBy).toEqual([{ fromNoteId: note.id }])
})

test('an update changes what it names and nothing else, however old its base is', async () => {
  const { name, api } = newcomer()
  await upload(name, 'a.txt')
  const target = await api.note.create({ content: 'target' })
  const note = await api.note.create({
    content: '#a',
    title: 'Title',
    references: [target.id],
    attachmentIds: ['a.txt'],
  })
  const pinned = await api.note.update({
    id: note.id,
    baseVersion: 0,
    isTop: true,
    metadata: { coverUrl: '/x' },
  })
  expect(pinned).toEqual({
    ...note,
    isTop: true,
    metadata: { coverUrl: '/x' },
    version: 2,
  })
  expect(await api.note.archive({ id: note.id })).toEqual({ ...pinned, archived: true, version: 3 })

  const emptied = { content: '', title: null, metadata: {}, references: [], attachmentIds: [] }
  const updatedAt = new Date('2020-02-02')
  expect(await api.note.update({ id: note.id, baseVersion: 1, ...emptied, updatedAt })).toMatchObject({
    content: '',
    title: null,
    metadata: {},
    tagPaths: [],
    references: [],
    attachments: [],
    isTop: true,
    version: 4,
    updatedAt,
  })
})

test('every change of text, title or type is kept, and any state can come back', async () => {
  const { name, api } = newcomer()
  await upload(name, 'first.txt')
  const { id } = await api.note.create({ content: 'one #a', attachmentIds: ['first.txt'] })
  await api.note.update({ id, baseVersion: 1, content: 'two', attachmentIds: [] })
  await api.note.update({ id, baseVersion: 0, isTop: true, content: 'two' })
  await api.note.convert({ id, toType: 'NOTE', title: 'Long' })
  await api.note.convert({ id, toType: 'NOTE' })

  const first = { version: 1, type: 'QUENZ', title: null, content: 'one #a', tagPaths: ['a'] }
  expect(await api.note.history({ id })).toMatchObject([
    { version: 3, type: 'QUENZ', title: null, content: 'two', tagPaths: [], attachments: [] },
    { ...first, references: [], attachments: [{ id: 'first.txt' }], createdAt: expect.any(Date) },
  ])

  const restored = await api.note.restoreVersion({ id, version: 1 })
  expect(restored).toMatchObject({ ...first, version: 6, isTop: true, attachments: [{ id: 'first.txt' }] })
  expect(await api.note.history({ id, limit: 1 })).toMatchObject([
    { version: 5, type: 'NOTE', title: 'Long' },
  ])
  await expect(api.note.restoreVersion({ id, version: 4 })).rejects.toThrow('This version does not exist.')
})

test('unsent words join the history with the restored version, or not at all', async () => {
  const { api } = newcomer()
  const { id } = await api.note.create({ content: 'one' })
  await api.note.update({ id, baseVersion: 1, content: 'two' })
  const failed = api.note.restoreVersion({ id, version: 9, unsent: 'secret' })
  await expect(failed).rejects.toThrow('This version does not exist.')
  expect(await api.note.get({ id })).toMatchObject({ content: 'two', historyCount: 1 })

  expect(await api.note.restoreVersion({ id, version: 1, unsent: 'two and three' })).toMatchObject({
    content: 'one',
  })
  const versions = await api.note.history({ id })
  expect(versions.map(({ content }) => content)).toEqual(['two and three', 'two', 'one'])
})

test('an undo gives a note its former time, unless another device has written in it since', async () => {
  const { api } = newcomer()
  const updatedAt = new Date('2020-02-02')
  const undo = { baseVersion: 0, archived: false, updatedAt, isUndo: true, undoneVersion: 2 }
  const { id } = await api.note.create({ content: 'Milk' })
  await api.note.archive({ id })
  expect(await api.note.update({ id, ...undo })).toMatchObject({ archived: false, updatedAt })
  await api.note.update({ id, baseVersion: 0, content: 'Milk and tea' })
  const { updatedAt: time } = await api.note.convert({ id, toType: 'QUENZ', updatedAt, undoneVersion: 3 })
  expect(time).not.toEqual(updatedAt)

  // The card that this was pressed on didn't know of the last changes.
  await api.note.update({ id, baseVersion: 0, updatedAt })
  await api.note.archive({ id })
  expect(await api.note.update({ id, ...undo, updatedAt: new Date('2019-01-01') })).toMatchObject({
    updatedAt,
  })
})

test('ticks keep one version a day, and changed words are all kept', async () => {
  const { api } = newcomer()
  const { id } = await api.note.create({ content: '- [ ] tea\n- [ ] milk' })
  for (const content of [
    '- [x] tea\n- [ ] milk',
    '- [x] tea\n- [x] milk',
    '- [x] tea\n- [X] rice',
    '- [x] tea\n- [ ] rice',
    '- [ ] tea\n- [x] rice',
  ]) {
    await api.note.update({ id, baseVersion: 0, content })
  }
  expect((await api.note.history({ id })).map(({ content }) => content)).toEqual([
    '- [x] tea\n- [ ] rice',
    '- [x] tea\n- [x] milk',
    '- [ ] tea\n- [ ] milk',
  ])
  await api.note.update({ id, baseVersion: 0, title: 'List', content: '- [ ] tea\n- [ ] rice' })
  expect((await api.note.history({ id }))[0]).toMatchObject({ title: null, content: '- [ ] tea\n- [x] rice' })
})

test('restoring a version keeps the current one, also if only a tick differs', async () => {
  const { api } = newcomer()
  const { id } = await api.note.create({ content: '- [ ] tea' })
  await api.note.update({ id, baseVersion: 1, content: '- [x] tea' })
  await api.note.restoreVersion({ id, version: 1 })
  expect((await api.note.history({ id })).map(({ content }) => content)).toEqual(['- [x] tea', '- [ ] tea'])
})

test('files that a restored version replaces stay in the history', async () => {
  const { name, api } = newcomer()
  await upload(name, 'old.txt')
  await upload(name, 'new.txt')
  const { id } = await api.note.create({ content: 'one', attachmentIds: ['old.txt'] })
  await api.note.update({ id, baseVersion: 1, content: 'two' })
  await api.note.update({ id, baseVersion: 2, content: 'one', attachmentIds: ['new.txt'] })
  await api.note.update({ id, baseVersion: 3, attachmentIds: ['new.txt', 'gone'] })

  expect(await api.note.restoreVersion({ id, version: 1 })).toMatchObject({
    attachments: [{ id: 'old.txt' }],
    historyCount: 3,
  })
  expect(await api.note.history({ id, limit: 1 })).toMatchObject([
    { version: 4, content: 'one', attachments: [{ id: 'new.txt' }] },
  ])
})

test("nobody reads or changes another person's notes", async () => {
  const { id } = await newcomer().api.note.create({ content: 'private #secret' })
  const { note, tag } = newcomer().api
  const attempts = await Promise.allSettled([
    note.get({ id }),
    note.listByIds({ ids: [id] }),
    note.update({ id, baseVersion: 1, content: '' }),
    note.convert({ id, toType: 'NOTE' }),
    note.history({ id }),
    note.restoreVersion({ id, version: 1 }),
    note.trash({ id }),
    note.restore({ id }),
    note.archive({ id }),
    note.purge({ id }),
  ])
  const refused = { status: 'rejected', reason: expect.objectContaining({ code: 'NOT_FOUND' }) }
  expect(attempts).toEqual(attempts.map(() => refused))
  expect(await note.list({})).toEqual({ items: [] })
  expect(await tag.tree()).toEqual([])
})

test('a list shows what its filter names, pinned notes first, then the newest', async () => {
  const { api } = newcomer()
  const day = (date: number) => new Date(Date.UTC(2024, 0, date))
  const add = async (content: string, date: number, change = {}) => {
    const { id } = await api.note.create({ content, type: content.startsWith('long') ? 'NOTE' : 'QUENZ' })
    await api.note.update({ id, baseVersion: 0, createdAt: day(date), updatedAt: day(30 - date), ...change })
  }
  await add('long #work/plan', 1)
  await add('short #work', 2)
  await add('short #workshop', 3)
  await add('pinned #work', 1, { isTop: true })
  await add('archived #work', 5, { archived: true })
  await add('trashed', 6, { trashed: true })
  await add('both', 7, { archived: true, trashed: true })

  const listed = async (filter: Parameters<typeof api.note.list>[0]) =>
    (await api.note.list(filter)).items.map(({ content }) => content)
  const live = ['pinned #work', 'short #workshop', 'short #work', 'long #work/plan']
  expect(await listed({})).toEqual(live)
  expect(await listed({ archived: false, trashed: false, isShare: false })).toEqual(live)
  expect(await listed({ sortBy: 'updatedAt' })).toEqual([live[0], live[3], live[2], live[1]])
  expect(await listed({ archived: true })).toEqual(['archived #work'])
  expect(await listed({ trashed: true })).toEqual(['both', 'trashed'])
  expect(await listed({ type: 'NOTE' })).toEqual(['long #work/plan'])
  expect(await listed({ tagPath: 'work' })).toEqual(['pinned #work', 'short #work', 'long #work/plan'])
  expect(await listed({ createdFrom: day(2), createdTo: day(3) })).toEqual(['short #workshop', 'short #work'])
  expect(await listed({ isShare: true })).toEqual([])

  const share = async (content: string, expireAt?: Date) => {
    const { items } = await api.note.list({ archived: content.startsWith('archived') })
    await api.note.shareNote({ id: items.find((note) => note.content === content)?.id ?? '', expireAt })
  }
  await share('archived #work')
  await share('short #work', new Date(Date.now() - 1000))
  expect(await listed({ isShare: true })).toEqual(['archived #work'])
})

test('reading on shows every note once, whatever happens to the notes meanwhile', async () => {
  const { api } = newcomer()
  const ids: Record<string, string> = {}
  for (const content of ['a', 'b', 'c', 'd', 'e', 'f', 'g', 'h']) {
    ids[content] = (await api.note.create({ content })).id
  }
  const pin = (content: string, isTop: boolean) =>
    api.note.update({ id: ids[content] ?? '', baseVersion: 0, isTop })
  await pin('c', true)
  await pin('d', true)

  const read: string[] = []
  const readPage = async (cursor?: string) => {
    const page = await api.note.list({ limit: 3, cursor })
    read.push(...page.items.map(({ content }) => content))
    return page.nextCursor
  }
  const second = await readPage()
  expect(read).toEqual(['d', 'c', 'h'])
  await api.note.trash({ id: ids.h ?? '' })
  await api.note.purge({ id: ids.h ?? '' })
  await api.note.create({ content: 'new' })
  await pin('c', false)
  await pin('b', true)
  await pin('f', true)
  await pin('f', false)
  const third = await readPage(second)
  expect(await readPage(third)).toBeUndefined()
  expect(read).toEqual(['d', 'c', 'h', 'g', 'f', 'e', 'b', 'a'])

  expect((await api.note.list({ limit: 2 })).items).toMatchObject([{ content: 'd' }, { content: 'b' }])
  await expect(api.note.list({ cursor: 'no cursor' })).rejects.toMatchObject({ code: 'BAD_REQUEST' })
})

test('an export takes notes in the order in which they were written, archived ones too', async () => {
  const { api } = newcomer()
  for (const content of ['1', '2', '3', '4', '5', '6']) {
    const { id } = await api.note.create({ content })
    if (['2', '3', '5'].includes(content)) await api.note.archive({ id })
    if (content === '6') await api.note.trash({ id })
  }
  const pages: string[][] = []
  let cursor: string | undefined
  do {
    const page = await api.note.exportPage({ limit: 2, cursor })
    pages.push(page.items.map(({ content }) => content))
    cursor = page.nextCursor
  } while (cursor)
  expect(pages).toEqual([['1', '2'], ['3', '4'], ['5']])
})

test('a page of long notes ends early, and reading on brings the others', async () => {
  const gil = as('gil')
  for (let count = 0; count < 6; count++) await gil.note.create({ content: 'long' })
  const content = '喵'.repeat(1_900_000)
  await database.updateTable('note').set({ content }).where('content', '=', 'long').execute()
  await gil.note.create({ content: 'not long' })
  const readAll = async (read: (cursor?: string) => Promise<{ items: unknown[]; nextCursor?: string }>) => {
    const lengths: number[] = []
    let cursor: string | undefined
    do {
      const page = await read(cursor)
      lengths.push(page.items.length)
      cursor = page.nextCursor
    } while (cursor)
    return lengths
  }
  const found = { query: 'long', limit: 7 }
  expect(await readAll((cursor) => gil.note.list({ limit: 7, cursor }))).toEqual([4, 3])
  expect(await readAll((cursor) => gil.search.notes({ ...found, cursor }))).toEqual([3, 4])
  expect(await readAll((cursor) => gil.search.unified({ ...found, cursor }))).toEqual([4, 3])
  const exported = await gil.note.exportPage({ limit: 7 })
  const rest = await gil.note.exportPage({ limit: 7, cursor: exported.nextCursor })
  expect([exported.items.length, rest.items.length, rest.nextCursor]).toEqual([3, 4, undefined])
})

test('long versions come a few at a time, and long notes are not read together', async () => {
  const { api } = newcomer()
  const { id } = await api.note.create({ content: '0' })
  for (let count = 1; count <= 5; count++) await api.note.update({ id, baseVersion: 1, content: `${count}` })
  const content = '喵'.repeat(2_000_000)
  await database.updateTable('noteVersion').set({ content }).where('noteId', '=', id).execute()
  const numbers = async (before?: number) =>
    (await api.note.history({ id, before })).map(({ version }) => version)
  expect([await numbers(), await numbers(3), await numbers(1)]).toEqual([[5, 4, 3], [2, 1], []])

  const ids = [id]
  for (let count = 0; count < 3; count++) ids.push((await api.note.create({ content: 'long' })).id)
  await database.updateTable('note').set({ content }).where('id', 'in', ids).execute()
  expect(await api.note.listByIds({ ids: ids.slice(1) })).toHaveLength(3)
  await expect(api.note.listByIds({ ids })).rejects.toThrow('Ask for fewer')
})

test('a file that an older draft still lists stays in the note that was sent with it', async () => {
  const { name, api } = newcomer()
  await upload(name, 'photo')
  const sent = await api.note.create({ content: 'sent', attachmentIds: ['photo'] })
  const other = await api.note.create({ content: 'other', attachmentIds: ['photo'] })
  await api.note.update({ id: other.id, baseVersion: 1, attachmentIds: ['photo'] })
  expect((await api.note.get({ id: sent.id })).attachments).toMatchObject([{ id: 'photo' }])
  expect(await api.note.get({ id: other.id })).toMatchObject({ attachments: [], historyCount: 0 })
})

test('a file that was thrown away before its note was sent comes back with it, but no link to it', async () => {
  const { name, api } = newcomer()
  for (const file of ['sent.png', 'kept.png']) await upload(name, file)
  const folder = await api.resourceFolder.create({ name: 'Trip', parentPath: '' })
  await api.attachment.move({ ids: ['sent.png'], folderId: folder.id })
  await api.resourceShare.share({ id: 'sent.png' })
  await api.resourceFolder.delete({ id: folder.id })
  const { id } = await api.note.create({ content: 'one', attachmentIds: ['sent.png'] })
  const files = async (filter = {}) => (await api.attachment.list(filter)).items
  expect(await files({ filter: 'with-note' })).toMatchObject([{ noteId: id, folderPath: 'Trip' }])
  expect(await api.resourceShare.detail({ id: 'sent.png' })).toBeNull()

  await api.note.update({ id, baseVersion: 1, content: 'two', attachmentIds: ['kept.png'] })
  await api.attachment.deleteMany({ ids: ['sent.png', 'kept.png'] })
  await api.note.restoreVersion({ id, version: 1 })
  expect(await files({ trashed: true })).toMatchObject([{ id: 'kept.png' }])
  // What the note had was thrown away on purpose.
  await api.attachment.delete({ id: 'sent.png' })
  await api.note.update({ id, baseVersion: 3, content: 'three', attachmentIds: ['sent.png'] })
  expect(await files({ trashed: true })).toHaveLength(2)
})

test('a purged note takes its files along only where that is asked for', async () => {
  const { name, api } = newcomer()
  const add = async (file: string) => {
    const path = await upload(name, file)
    const { id } = await api.note.create({ content: file, attachmentIds: [file] })
    return { id, path }
  }
  const [kept, purged, trashed, live] = [await add('1'), await add('2'), await add('3'), await add('4')]
  for (const { id } of [kept, purged]) await api.note.trash({ id })
  await api.note.purge({ id: kept.id })
  await api.note.purge({ id: purged.id, deleteAttachments: true })
  await api.note.trash({ id: trashed.id })
  await api.note.emptyTrash({ deleteAttachments: true })
  await expect(api.note.purge({ id: live.id, deleteAttachments: true })).rejects.toMatchObject({
    code: 'CONFLICT',
  })

  const remaining = () => [kept, purged, trashed, live].map(({ path }) => existsSync(path))
  await expect.poll(remaining).toEqual([true, false, false, true])
  const another = await api.note.create({ content: '', attachmentIds: ['1', '2'] })
  expect(another.attachments).toMatchObject([{ id: '1' }])
  expect((await api.note.list({})).items.map(({ id }) => id)).toEqual([another.id, live.id])
})

test('files that go with deleted notes also go if the service ended the first time', async () => {
  const { name, api } = newcomer()
  await upload(name, 'doomed')
  const { id } = await api.note.create({ content: 'note', attachmentIds: ['doomed'] })
  await api.note.trash({ id })
  await sql`CREATE TRIGGER ending BEFORE DELETE ON file BEGIN SELECT RAISE(ABORT, 'ending'); END`.execute(
    database,
  )
  await expect(api.note.emptyTrash({ deleteAttachments: true })).rejects.toThrow('ending')
  await sql`DROP TRIGGER ending`.execute(database)
  await api.note.emptyTrash({ deleteAttachments: true })
  expect((await api.attachment.list({})).items).toEqual([])
})

test('a purged note leaves the files that another note shows', async () => {
  const { name, api } = newcomer()
  const [copied, cover, own] = [
    await upload(name, 'copied.png'),
    await upload(name, 'cover.png'),
    await upload(name, 'own.png'),
  ]
  const address = (path: string) => `/api/file/${basename(path)}`
  const { id } = await api.note.create({
    content: `![](${address(own)})`,
    attachmentIds: ['copied.png', 'cover.png', 'own.png'],
  })
  const other = await api.note.create({ content: `![](${address(copied)})` })
  await api.note.update({ id: other.id, baseVersion: 1, metadata: { coverUrl: address(cover) } })
  await api.note.trash({ id })
  await api.note.purge({ id, deleteAttachments: true })
  const remaining = () => [copied, cover, own].map((path) => existsSync(path))
  await expect.poll(remaining).toEqual([true, true, false])
  expect((await api.attachment.list({})).items).toMatchObject([{ noteId: null }, { noteId: null }])
})

test('a text may name any number of tags', async () => {
  const { api } = newcomer()
  const content = Array.from({ length: 40_000 }, (_, index) => `#tag${index}`).join(' ')
  expect((await api.note.create({ content })).tagPaths).toHaveLength(40_000)
})
