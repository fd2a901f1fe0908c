import type { Database } from '../database/openDatabase.ts'
import { filesInUse } from '../notes/filesInUse.ts'
import { deleteTrashed } from './changeAttachments.ts'
import type { FileStore } from './FileStore.ts'

interface Storage {
  database: Database
  files: FileStore
  userId: string
}

/**
 * Deletes the files in the trash for good, except for those that are still in use. Notes in the trash count, or they would come
 * back without their pictures. Returns how many stay.
 */
export async function emptyFileTrash(storage: Storage): Promise<{ kept: number }> {
  const { database, userId } = storage
  const trash = await database
    .selectFrom('file')
    .select(['id', 'storedAs', 'noteId'])
    .where('ownerId', '=', userId)
    .where('trashed', '=', 1)
    .execute()
  if (trash.length === 0) return { kept: 0 }
  const shown = await filesInUse(database, userId)
  const unused = trash.filter(({ storedAs, noteId }) => noteId === null && !shown.has(storedAs))
  await deleteTrashed(
    storage,
    unused.map(({ id }) => id),
  )
  return { kept: trash.length - unused.length }
}
