import { TRPCError } from '@trpc/server'
import { listed } from '../database/listed.ts'
import type { Database } from '../database/openDatabase.ts'
import type { FileStore } from '../files/FileStore.ts'
import { filesInUse } from './filesInUse.ts'
import { readNote } from './readNotes.ts'

interface Storage {
  database: Database
  files: FileStore
  userId: string
}

/**
 * Permanently deletes one or all notes in the trash. Detaches their files, or deletes them too, unless they are shown
 * elsewhere.
 */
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
      ? await transaction.selectFrom('file').select('storedAs').where('noteId', 'in', chosen).execute()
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
    if (attached.length === 0) return []
    const shown = await filesInUse(transaction, userId)
    const names = attached.flatMap(({ storedAs }) => (shown.has(storedAs) ? [] : storedAs))
    await transaction
      .deleteFrom('file')
      .where('storedAs', 'in', (eb) => eb.selectFrom(listed(names)).select('value'))
      .execute()
    return names
  })
  for (const storedAs of removed) await files.remove(storedAs)
}
