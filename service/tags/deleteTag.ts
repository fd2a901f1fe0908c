import type { Database } from '../database/openDatabase.ts'
import { oneByOne } from './oneByOne.ts'
import { idsOf, ownTags } from './ownTags.ts'
import { rewriteNotes } from './rewriteNotes.ts'

/** Removes the "#" of a tag and its descendants. The words stay in the notes. */
export function deleteTag(database: Database, ownerId: string, id: string): Promise<void> {
  return oneByOne(ownerId, async () => {
    const { tag } = await ownTags(database, ownerId, id)
    await rewriteNotes(database, ownerId, {
      tagPath: tag.path,
      rewrite: (_, written) => written.slice(1),
      async finish(transaction) {
        const { within } = await ownTags(transaction, ownerId, id)
        await transaction.deleteFrom('tag').where('id', 'in', idsOf(within)).execute()
      },
    })
  })
}
