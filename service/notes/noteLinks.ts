import { isOwn, listed } from '../database/listed.ts'
import type { Database } from '../database/openDatabase.ts'

/** Notes that do not exist are left out: they must not stop a text from being saved. */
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

export async function writeAttachments(
  database: Database,
  ownerId: string,
  noteId: string,
  fileIds: string[],
) {
  await database.updateTable('file').set({ noteId: null }).where('noteId', '=', noteId).execute()
  await database
    .updateTable('file')
    .from(listed(fileIds))
    .set((eb) => ({ noteId, position: eb.ref('listed.key') }))
    .whereRef('file.id', '=', 'listed.value')
    .where(isOwn(ownerId))
    .execute()
}
