import { TRPCError } from '@trpc/server'
import { isOwn, listed } from '../database/listed.ts'
import type { Database } from '../database/openDatabase.ts'
import { restoreFiles } from '../files/restoreFiles.ts'

/** Ignores missing notes, so that a broken link doesn't prevent saving. */
export async function writeReferences(
  database: Database,
  ownerId: string,
  fromNoteId: string,
  toNoteIds: string[],
) {
  await database.deleteFrom('noteReference').where('fromNoteId', '=', fromNoteId).execute()
  await database
    .insertInto('noteReference')
    .orIgnore()
    .columns(['fromNoteId', 'toNoteId', 'position'])
    .expression((eb) =>
      eb
        .selectFrom(listed(toNoteIds))
        .innerJoin('note', 'note.id', 'listed.value')
        .where(isOwn(ownerId))
        .select([eb.val(fromNoteId).as('fromNoteId'), 'note.id', 'listed.key']),
    )
    .execute()
}

/** Whether `writeAttachments` would change something. Ignores ids of missing files. */
export async function hasOtherFiles(
  database: Database,
  ownerId: string,
  noteId: string,
  fileIds: string[],
): Promise<boolean> {
  const files = await database
    .selectFrom('file')
    .select(['id', 'noteId'])
    .where((eb) =>
      eb.or([eb('noteId', '=', noteId), eb('id', 'in', eb.selectFrom(listed(fileIds)).select('value'))]),
    )
    .where(isOwn(ownerId))
    .execute()
  return files.some((file) => file.noteId === null || (file.noteId === noteId && !fileIds.includes(file.id)))
}

/** Files of another note stay there: an outdated draft may still list them. */
export async function writeAttachments(
  database: Database,
  ownerId: string,
  noteId: string,
  fileIds: string[],
) {
  const thrownAway = await database
    .selectFrom('file')
    .select('id')
    .where('id', 'in', ({ selectFrom }) => selectFrom(listed(fileIds)).select('value'))
    .where('noteId', 'is', null)
    .where('trashed', '=', 1)
    .where(isOwn(ownerId))
    .execute()
  const lostIds = thrownAway.map(({ id }) => id)
  // Readers of the note would miss them. What the note had before was deleted on purpose.
  if (lostIds.length > 0) await restoreFiles(database, ownerId, lostIds)
  await database.updateTable('file').set({ noteId: null }).where('noteId', '=', noteId).execute()
  await database
    .updateTable('file')
    .from(listed(fileIds))
    .set((eb) => ({ noteId, position: eb.ref('listed.key') }))
    .whereRef('file.id', '=', 'listed.value')
    .where('file.noteId', 'is', null)
    .where(isOwn(ownerId))
    .execute()
}

/** Rejects unless each file exists and belongs to no note. */
export async function requireFreeFiles(database: Database, ownerId: string, fileIds: string[]) {
  const free = await database
    .selectFrom('file')
    .select('id')
    .where('id', 'in', ({ selectFrom }) => selectFrom(listed(fileIds)).select('value'))
    .where('noteId', 'is', null)
    .where(isOwn(ownerId))
    .execute()
  const missing = fileIds.find((id) => !free.some((file) => file.id === id))
  if (missing === undefined) return
  const message = `The file ${missing} does not exist, or belongs to another note.`
  throw new TRPCError({ code: 'BAD_REQUEST', message })
}
