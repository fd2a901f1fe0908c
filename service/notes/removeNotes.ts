import type { Database } from '../database/openDatabase.ts'
import type { FileStore } from '../files/FileStore.ts'
import { noSuchNote } from './readNotes.ts'

interface Storage {
  database: Database
  files: FileStore
  userId: string
}

/** Permanently deletes one note or all notes in the trash. Deletes their files too, or detaches them. */
export async function removeNotes(
  { database, files, userId }: Storage,
  which: { id: string } | 'trash',
  deleteAttachments: boolean,
): Promise<void> {
  const removed = await database.transaction().execute(async (transaction) => {
    const notes = transaction.selectFrom('note').select('id').where('ownerId', '=', userId)
    const chosen = which === 'trash' ? notes.where('shelf', '=', 'trash') : notes.where('id', '=', which.id)
    const attached = deleteAttachments
      ? await transaction.deleteFrom('file').where('noteId', 'in', chosen).returning('storedAs').execute()
      : []
    const { numDeletedRows } = await transaction
      .deleteFrom('note')
      .where('id', 'in', chosen)
      .executeTakeFirstOrThrow()
    if (which !== 'trash' && numDeletedRows === 0n) throw noSuchNote()
    return attached
  })
  for (const { storedAs } of removed) await files.remove(storedAs)
}
