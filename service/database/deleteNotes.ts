import { inPieces } from './inPieces.ts'
import type { Database } from './openDatabase.ts'

/** Deletes all notes of an account, or those in its trash. */
export async function deleteNotes(
  database: Database,
  ownerId: string,
  which: 'all' | 'trash',
): Promise<void> {
  const own = database.selectFrom('note').select('id').where('ownerId', '=', ownerId)
  const notes = await (which === 'trash' ? own.where('shelf', '=', 'trash') : own).execute()
  await inPieces(database, async (transaction) => {
    const { id } = notes.pop() ?? {}
    if (!id) return false
    const deletion = transaction.deleteFrom('note').where('id', '=', id)
    // Some may have been restored since.
    await (which === 'trash' ? deletion.where('shelf', '=', 'trash') : deletion).execute()
    return true
  })
}
