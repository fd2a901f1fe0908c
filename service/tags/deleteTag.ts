import { listed } from '../database/listed.ts'
import type { Database } from '../database/openDatabase.ts'
import { ownTags } from './ownTags.ts'
import { rewriteNotes } from './rewriteNotes.ts'

/** Removes the "#" of a tag and its descendants. The words stay in the notes. */
export function deleteTag(database: Database, ownerId: string, id: string): Promise<void> {
  return database.transaction().execute(async (transaction) => {
    const { tag, within } = await ownTags(transaction, ownerId, id)
    const ids = listed(within.map((one) => one.id))
    await transaction
      .deleteFrom('tag')
      .where('id', 'in', transaction.selectFrom(ids).select('listed.value'))
      .execute()
    await rewriteNotes(transaction, ownerId, tag.path, (_, written) => written.slice(1))
  })
}
