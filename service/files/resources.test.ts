import { existsSync, rmSync } from 'node:fs'
import { basename } from 'node:path'
import { sql } from 'kysely'
import { beforeAll, expect, test } from 'vitest'
import { startCallers } from '../testCallers.ts'

const { as, database, signUp, upload } = startCallers()

// The library for accounts creates its tables with the first one.
beforeAll(async () => {
  await signUp('first')
})

test('a list pages through the files that its filter names, newest first', async () => {
  const api = as('ada')
  const names = ['Äpfel.txt', '100%.txt', 'a_b.txt', '会议.txt', 'x.txt']
  for (const name of names) await upload('ada', name)
  await api.note.create({ content: 'with a file', attachmentIds: ['x.txt'] })
  const listed = async (filter: Parameters<typeof api.attachment.list>[0] = {}) =>
    (await api.attachment.list(filter)).items.map(({ name }) => name)

  expect((await listed()).toSorted()).toEqual(names.toSorted())
  expect(await listed({ query: 'äPFEL' })).toEqual(['Äpfel.txt'])
  expect(await listed({ query: '%' })).toEqual(['100%.txt'])
  expect(await listed({ query: '_' })).toEqual(['a_b.txt'])
  expect(await listed({ filter: 'with-note' })).toEqual(['x.txt'])
  expect(await as('bob').attachment.list({})).toEqual({ items: [] })

  const read: string[] = []
  for (let cursor: string | undefined, page = 0; page === 0 || cursor; page++) {
    const answer = await api.attachment.list({ limit: 2, cursor })
    read.push(...answer.items.map(({ name }) => name))
    cursor = answer.nextCursor
    if (page === 0) await upload('ada', 'arrived meanwhile.txt')
  }
  expect(read).toEqual(await listed().then((all) => all.filter((name) => !name.startsWith('arrived'))))
})

test('the files of a folder stand by name on all pages, also if the last one of a page is gone', async () => {
  const api = as('archivist')
  const { id: folderId } = await api.resourceFolder.create({ name: 'Box', parentPath: '' })
  const ids = ['scan 10', 'Scan 2', 'scan 30', 'scan 1', 'Äpfel', 'birch']
  for (const id of ids) await upload('archivist', id)
  await api.attachment.move({ ids, folderId })
  const first = await api.attachment.list({ folderId, limit: 4 })
  expect(first.items.map(({ name }) => name)).toEqual(['Äpfel', 'birch', 'scan 1', 'Scan 2'])
  await api.attachment.delete({ id: 'Scan 2' })
  const next = await api.attachment.list({ folderId, limit: 4, cursor: first.nextCursor })
  expect(next).toMatchObject({ items: [{ name: 'scan 10' }, { name: 'scan 30' }] })
})

test('Chinese names of files stand by their sound, as those of folders do', async () => {
  const api = as('librarian')
  const { id: folderId } = await api.resourceFolder.create({ name: 'Box', parentPath: '' })
  const ids = ['张三', '李四', '王五', '阿明', '陈一']
  for (const id of ids) await upload('librarian', id)
  await api.attachment.move({ ids, folderId })
  const { items } = await api.attachment.list({ folderId, language: 'zh' })
  expect(items.map(({ name }) => name)).toEqual(['阿明', '陈一', '李四', '王五', '张三'])
})

test('folders nest, move with all that is in them, and refuse what cannot be', async () => {
  const api = as('folders')
  const { create, move, rename, tree } = api.resourceFolder
  const photos = await create({ name: '📷 photos', parentPath: '' })
  expect(photos).toMatchObject({ name: '📷 photos', path: '📷 photos', sortOrder: 0 })
  await create({ name: '2026', parentPath: '📷 photos' })
  const old = await create({ name: 'old', parentPath: '' })
  await create({ name: '📷 photos!', parentPath: '' })

  expect(await rename({ id: photos.id, name: 'pictures' })).toMatchObject({ path: 'pictures' })
  expect(await move({ id: photos.id, newParentPath: 'old' })).toMatchObject({ name: 'pictures' })
  const paths = (await tree()).map(({ path }) => path)
  expect(paths).toEqual(['old', 'old/pictures', 'old/pictures/2026', '📷 photos!'])

  await expect(create({ name: 'old', parentPath: '' })).rejects.toThrow('exists already')
  await expect(create({ name: 'a', parentPath: 'none' })).rejects.toThrow('does not exist')
  await expect(create({ name: 'a/b', parentPath: '' })).rejects.toThrow()
  await expect(move({ id: old.id, newParentPath: 'old/pictures' })).rejects.toThrow('into itself')
  await expect(as('stranger').resourceFolder.delete({ id: old.id })).rejects.toMatchObject({
    code: 'NOT_FOUND',
  })
})

test('two folders that are moved into each other at the same time stay within reach', async () => {
  const { create, move, tree } = as('hasty').resourceFolder
  const [a, b] = [await create({ name: 'a', parentPath: '' }), await create({ name: 'b', parentPath: '' })]
  const moves = [move({ id: a.id, newParentPath: 'b' }), move({ id: b.id, newParentPath: 'a' })]
  await Promise.allSettled(moves)
  expect((await tree()).map(({ path }) => path)).toEqual(['b', 'b/a'])
})

test('a file from a deleted folder comes back to its place', async () => {
  const api = as('returning')
  const a = await api.resourceFolder.create({ name: 'a', parentPath: '' })
  const b = await api.resourceFolder.create({ name: 'b', parentPath: 'a' })
  await upload('returning', 'deep.txt')
  await api.attachment.move({ ids: ['deep.txt', 'gone'], folderId: b.id })
  await api.resourceFolder.delete({ id: a.id })
  expect(await api.attachment.list({})).toEqual({ items: [] })
  expect((await api.attachment.list({ trashed: true })).items).toMatchObject([
    { folderId: null, trashed: true },
  ])

  await api.attachment.restore({ ids: ['deep.txt'] })
  const folders = await api.resourceFolder.tree()
  expect(folders.map(({ path }) => path)).toEqual(['a', 'a/b'])
  expect((await api.attachment.list({ folderId: folders[1]?.id })).items).toMatchObject([{ id: 'deep.txt' }])
})

test('a file comes back into a folder that was renamed since', async () => {
  const api = as('renaming')
  const trip = await api.resourceFolder.create({ name: 'Trip', parentPath: '' })
  const day = await api.resourceFolder.create({ name: 'Day 1', parentPath: 'Trip' })
  await upload('renaming', 'sea.png')
  await api.attachment.move({ ids: ['sea.png'], folderId: day.id })
  await api.resourceFolder.delete({ id: day.id })
  await api.resourceFolder.rename({ id: trip.id, name: 'Italy' })
  await api.attachment.restore({ ids: ['sea.png'] })
  expect((await api.resourceFolder.tree()).map(({ path }) => path)).toEqual(['Italy', 'Italy/Day 1'])
})

test('undo brings back a deleted folder as it was, but not what was deleted before', async () => {
  const api = as('hurried')
  const box = await api.resourceFolder.create({ name: 'Box', parentPath: '' })
  await api.resourceFolder.create({ name: 'empty', parentPath: 'Box' })
  for (const name of ['shared', 'deleted before']) await upload('hurried', name)
  await api.attachment.move({ ids: ['shared', 'deleted before'], folderId: box.id })
  const { shareEncryptedUrl } = await api.resourceShare.share({ id: 'shared' })
  await api.attachment.delete({ id: 'deleted before' })

  const { paths, fileIds } = await api.resourceFolder.delete({ id: box.id })
  await api.resourceFolder.restore({ paths })
  await api.attachment.restore({ ids: fileIds, isUndo: true })
  const folders = await api.resourceFolder.tree()
  expect(folders.map(({ path }) => path)).toEqual(['Box', 'Box/empty'])
  const { items } = await api.attachment.list({ folderId: folders[0]?.id })
  expect(items).toMatchObject([{ id: 'shared', folderPath: 'Box' }])
  expect(await api.resourceShare.detail({ id: 'shared' })).toMatchObject({ shareEncryptedUrl })
  const trash = await api.attachment.list({ trashed: true })
  expect(trash.items).toMatchObject([{ id: 'deleted before', folderPath: 'Box' }])
})

test('files that could not all be copied have no copies, which the next try would make again', async () => {
  const api = as('duplicating')
  await upload('duplicating', 'a.txt')
  rmSync(await upload('duplicating', 'lost.txt'))
  await expect(api.attachment.duplicate({ ids: ['a.txt', 'lost.txt'] })).rejects.toThrow()
  expect((await api.attachment.list({})).items).toHaveLength(2)
})

test('copies stand in the order of their originals', async () => {
  const api = as('ordering')
  const names = ['f', 'e', 'd', 'c', 'b', 'a']
  for (const name of names) await upload('ordering', name)
  await api.attachment.duplicate({ ids: names })
  const { items } = await api.attachment.list({})
  const copies = items.map(({ name }) => name).filter((name) => name.endsWith('copy'))
  expect(copies).toEqual(names.map((name) => `${name} copy`))
})

test('a copy outlives its original, and only trashed files are deleted for good', async () => {
  const api = as('copying')
  const original = await upload('copying', 'report.pdf')
  const note = await api.note.create({ content: 'report', attachmentIds: ['report.pdf'] })
  const { items } = await api.attachment.duplicate({ ids: ['gone', 'report.pdf'] })
  expect(items).toMatchObject([{ name: 'report copy.pdf', noteId: null, size: 7 }])

  const purged = api.attachment.purge({ ids: ['report.pdf'] })
  await expect(purged).rejects.toThrow('A file is not in the recycle bin.')
  expect(existsSync(original)).toBe(true)
  // As after a lost answer, of which the client can only take back what the second one names.
  for (const _ of [1, 2]) {
    const gone = await api.attachment.deleteMany({ ids: ['report.pdf'], alsoDeleteNotes: true })
    expect(gone).toEqual({ noteIds: [note.id] })
  }
  expect(await api.note.get({ id: note.id })).toMatchObject({
    trashed: true,
    attachments: [{ id: 'report.pdf' }],
  })
  expect(await api.attachment.emptyTrash(), 'the note can still be restored').toEqual({ kept: 1 })
  await api.note.emptyTrash({ deleteAttachments: true })
  await expect.poll(() => existsSync(original)).toBe(false)
  expect((await api.attachment.list({})).items).toMatchObject([{ name: 'report copy.pdf' }])
  expect(await api.attachment.rename({ id: items[0]?.id ?? '', name: ' a\u0308.pdf ' })).toMatchObject({
    name: 'ä.pdf',
  })
})

test('files take no note along that was in the trash before them', async () => {
  const api = as('tidying')
  await upload('tidying', 'photo.png')
  const { id } = await api.note.create({ content: 'thrown away', attachmentIds: ['photo.png'] })
  await api.note.trash({ id })
  expect(await api.attachment.delete({ id: 'photo.png', alsoDeleteNotes: true })).toEqual({ noteIds: [] })
})

test('files and their notes are deleted together or not at all', async () => {
  const api = as('unlucky')
  for (const name of ['a.png', 'b.png']) {
    await upload('unlucky', name)
    await api.note.create({ content: name, attachmentIds: [name] })
  }
  const failure = sql`CREATE TRIGGER ending BEFORE UPDATE ON note WHEN old.content = 'b.png'
    BEGIN SELECT RAISE(ABORT, 'ending'); END`
  await failure.execute(database)
  const deleted = api.attachment.deleteMany({ ids: ['a.png', 'b.png'], alsoDeleteNotes: true })
  await expect(deleted).rejects.toThrow('ending')
  await sql`DROP TRIGGER ending`.execute(database)
  expect((await api.attachment.list({})).items).toHaveLength(2)
  expect((await api.note.list({})).items).toHaveLength(2)
})

test('emptying the trash leaves what is still shown elsewhere', async () => {
  const api = await signUp('collector')
  const { id: userId } = await database
    .selectFrom('user')
    .select('id')
    .where('name', '=', 'collector')
    .executeTakeFirstOrThrow()
  const used = [
    'attached.png',
    'shown.png',
    'binned.png',
    'comment.png',
    'face.png',
    'drawn.png',
    'request.png',
  ]
  const names = [...used, 'unused.png']
  const places = new Map<string, string>()
  for (const name of names) places.set(name, `/api/file/${basename(await upload(userId, name))}`)
  const note = await api.note.create({
    content: `![](${places.get('shown.png')})`,
    attachmentIds: ['attached.png'],
  })
  await api.comment.createThread({
    noteId: note.id,
    scope: 'NOTE',
    content: `![](${places.get('comment.png')})`,
  })
  const binned = await api.note.create({ content: `![](${places.get('binned.png')})` })
  await api.note.trash({ id: binned.id })
  await database
    .updateTable('user')
    .set({ image: places.get('face.png') })
    .where('id', '=', userId)
    .execute()
  const times = { createdAt: 0, updatedAt: 0 }
  const conversation = { id: 'talk', ownerId: userId, title: '', isPinned: false, sortOrder: 0, ...times }
  await database.insertInto('conversation').values(conversation).execute()
  const partsJson = JSON.stringify([{ type: 'file', url: places.get('drawn.png') }])
  const answer = { conversationId: 'talk', id: 'answer', position: 0, role: 'assistant' as const, partsJson }
  await database
    .insertInto('conversationMessage')
    .values({ ...answer, referencePrompt: '', eventsJson: '[]', createdAt: 0 })
    .execute()
  await database.updateTable('file').set({ mime: 'image/png' }).where('id', '=', 'request.png').execute()
  await api.featureRequest.create({
    title: 'A red theme',
    description: 'As in this picture',
    category: 'OTHER',
    attachmentIds: ['request.png'],
  })

  await api.attachment.deleteMany({ ids: names })
  expect(await api.attachment.emptyTrash()).toEqual({ kept: used.length })
  const { items } = await api.attachment.list({ trashed: true })
  expect(items.map(({ name }) => name).toSorted()).toEqual(used.toSorted())
  await api.attachment.purge({ ids: names })
  expect((await api.attachment.list({ trashed: true })).items).toEqual([])
})

test('a note that is deleted with its files leaves a picture that a comment shows', async () => {
  const api = await signUp('tidy')
  const user = await database.selectFrom('user').select('id').where('name', '=', 'tidy').executeTakeFirst()
  const [shared] = [await upload(user?.id ?? '', 'shared.png'), await upload(user?.id ?? '', 'own.png')]
  const attachmentIds = ['shared.png', 'own.png']
  const deleted = await api.note.create({ content: 'Both', attachmentIds })
  const { id: noteId } = await api.note.create({ content: 'Another' })
  const content = `![](/api/file/${basename(shared)})`
  await api.comment.createThread({ noteId, scope: 'NOTE', content })
  await api.note.trash({ id: deleted.id })
  await api.note.purge({ id: deleted.id, deleteAttachments: true })
  expect((await api.attachment.list({})).items).toMatchObject([{ name: 'shared.png', noteId: null }])
})

test('what no longer exists, or lies in the trash, is neither moved nor copied', async () => {
  const api = as('late')
  await upload('late', 'gone.txt')
  await api.attachment.deleteMany({ ids: ['gone.txt'] })
  const missing = { message: 'This file does not exist.' }
  await expect(api.attachment.move({ ids: ['gone.txt'], folderId: null })).rejects.toMatchObject(missing)
  await expect(api.attachment.duplicate({ ids: ['gone.txt'] })).rejects.toMatchObject(missing)
  await expect(api.attachment.restore({ ids: ['other'] })).rejects.toMatchObject(missing)
})
