import type { Database } from '../database/openDatabase.ts'
import { ensureFolder } from './resourceFolders.ts'

/**
 * Takes files out of the trash, back into their folder, which is recreated if it was deleted. Their links end, unless this
 * takes back a deletion.
 */
export async function restoreFiles(transaction: Database, ownerId: string, ids: string[], isUndo = false) {
  const trashed = transaction
    .selectFrom('file')
    .select('id')
    .where('ownerId', '=', ownerId)
    .where('id', 'in', ids)
    .where('trashed', '=', 1)
  const links = isUndo
    ? undefined
    : await transaction.deleteFrom('fileShare').where('fileId', 'in', trashed).executeTakeFirst()
  const restored = await transaction
    .updateTable('file')
    .set({ trashed: false })
    .where('ownerId', '=', ownerId)
    .where('id', 'in', ids)
    .returning(['id', 'deletedFolder'])
    .execute()
  await returnToFolders(transaction, ownerId, restored)
  return { restored, wereShared: links !== undefined && links.numDeletedRows > 0n }
}

/** Puts files back into the folders with which they were deleted. Those are created anew. */
export async function returnToFolders(
  database: Database,
  ownerId: string,
  files: { id: string; deletedFolder: string | null }[],
) {
  for (const { id, deletedFolder } of files) {
    if (deletedFolder === null) continue
    const folderId = await ensureFolder(database, ownerId, deletedFolder)
    await database.updateTable('file').set({ folderId, deletedFolder: null }).where('id', '=', id).execute()
  }
}
