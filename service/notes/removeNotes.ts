import { TRPCError } from '@trpc/server'
import type { Database } from '../database/openDatabase.ts'
import type { FileStore } from '../files/FileStore.ts'
import { readNote } from './readNotes.ts'

interface Storage {
  database: Database
  files: FileStore
  userId: string
}

/** Permanently deletes one or all notes in the trash. Deletes their files too, or detaches them. */
export async function removeNotes(
  { database, files, userId }: Storage,
  which: { id: string } | 'trash',
  deleteAttachments: boolean,
): Promise<void> {
  const removed = await database.transaction().execute(async (transaction) => {
    const trashed = transaction
      .selectFrom('note')
      .select('id')
      .where('ownerId', '=', userId)
      .where('shelf', '=', 'trash')
    const chosen = which === 'trash' ? trashed : trashed.where('id', '=', which.id)
    const attached = deleteAttachments
      ? await transaction.deleteFrom('file').where('noteId', 'in', chosen).returning('storedAs').execute()
      : []
    const { numDeletedRows } = await transaction
      .deleteFrom('note')
      .where('id', 'in', chosen)
      .executeTakeFirstOrThrow()
    if (which !== 'trash' && numDeletedRows === 0n) {
      await readNote(transaction, userId, which.id)
      // It was restored elsewhere, and may have gained much since.
      throw new TRPCError({ code: 'CONFLICT', message: 'This note is not in the recycle bin.' })
    }
    return attached
  })
  for (const { storedAs } of removed) await files.remove(storedAs)
}
