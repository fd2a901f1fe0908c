import { sql } from 'kysely'
import { expect, test } from 'vitest'
import { setAdministrator } from '../accounts/administrators.ts'
import { startCallers } from '../testCallers.ts'
import { archiveOldNotes } from './archiveTask.ts'

const { database, signUp } = startCallers()
const [hour, day] = [3_600_000, 86_400_000]

test('old short notes of all people are archived, an hour after it was switched on and then daily', async () => {
  const [admin, user] = [await signUp('admin'), await signUp('user')]
  const task = 'auto-archive-quenzo'
  await expect(admin.task.upsertTask({ type: 'start', task })).rejects.toThrow('Only an administrator')
  await setAdministrator(database, 'admin@example.com', true)
  for (const value of [0, null, 0.5, '']) {
    await expect(admin.config.set({ key: 'autoArchivedDays', value })).rejects.toThrow('one day or more')
  }
  await admin.config.set({ key: 'autoArchivedDays', value: 2 })

  for (const note of [
    { content: 'Old' },
    { content: 'New' },
    { content: 'Pinned' },
    { content: 'Imported' },
    { content: 'Unpinned' },
    { content: 'Long', type: 'NOTE' as const },
  ]) {
    await user.note.create(note)
  }
  const aged = database.updateTable('note').set({ updatedAt: Date.now() - 2 * day })
  await aged.where('content', '!=', 'New').execute()
  await database.updateTable('note').set({ isTop: true }).where('content', '=', 'Pinned').execute()
  const unpinned = database.updateTable('note').set({ unpinnedAt: Date.now() })
  await unpinned.where('content', '=', 'Unpinned').execute()
  await sql`INSERT INTO importJob (
      id, ownerId, clientRequestId, source, status, archiveSize, expandedBytes, detectedNoteCount, detectedAssetCount,
      importedNoteCount, skippedNoteCount, importedAssetCount, folderMode, duplicatePolicy, createdAt, changedAt
    ) VALUES ('job', '', '', '', '', '', 0, 0, 0, 0, 0, 0, '', '', ${Date.now()}, 0)`.execute(database)
  await sql`INSERT INTO importedNote (noteId, ownerId, jobId, origin)
    SELECT id, ownerId, 'job', '' FROM note WHERE content = 'Imported'`.execute(database)
  const archived = async () =>
    (await database.selectFrom('note').select('content').where('archived', '=', 1).execute()).map(
      ({ content }) => content,
    )
  await archiveOldNotes(database, Date.now() + 2 * hour)
  expect(await archived()).toEqual([])
  await admin.task.upsertTask({ type: 'start', task })
  expect(await admin.task.list()).toEqual([{ name: task, isRunning: true }])
  await archiveOldNotes(database, Date.now() + hour / 2)
  expect(await archived()).toEqual([])
  await archiveOldNotes(database, Date.now() + 2 * hour)
  expect(await archived()).toEqual(['Old'])
  const { items } = await user.note.list({ archived: true })
  expect(Number(items[0]?.updatedAt), 'its last change').toBeLessThan(Date.now() - day)
  await user.note.archive({ id: items[0]?.id ?? '', archived: false })
  await archiveOldNotes(database, Date.now() + 27 * hour)
  expect(await archived(), 'what was restored').toEqual([])
  await archiveOldNotes(database, Date.now() + 23 * hour + 2 * day)
  expect(await archived()).toEqual(['Old', 'New', 'Imported', 'Unpinned'])
  await admin.task.upsertTask({ type: 'stop', task })
  expect(await admin.task.list()).toEqual([{ name: task, isRunning: false }])
})

test('new days never hold without the hour in which they can be taken back', async () => {
  const admin = await signUp('hasty')
  await setAdministrator(database, 'hasty@example.com', true)
  await admin.task.upsertTask({ type: 'start', task: 'auto-archive-quenzo' })
  await admin.config.set({ key: 'autoArchivedDays', value: 100 })
  await sql`CREATE TRIGGER ending BEFORE INSERT ON workspaceSetting WHEN new.key = 'archiveTaskDue'
    BEGIN SELECT RAISE(ABORT, 'ending'); END`.execute(database)
  await expect(admin.config.set({ key: 'autoArchivedDays', value: 1 })).rejects.toThrow('ending')
  await sql`DROP TRIGGER ending`.execute(database)
  expect(await admin.config.get()).toMatchObject({ autoArchivedDays: 100 })
})
