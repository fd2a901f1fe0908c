import { TRPCError } from '@trpc/server'
import { extractHashtags, longestTagPath } from '../../src/contracts/tags/hashtags/hashtags.ts'
import { writeHashtag } from '../../src/contracts/tags/hashtags/writeHashtag.ts'
import type { Database } from '../database/openDatabase.ts'
import { ownTags } from './ownTags.ts'
import { rewriteNotes } from './rewriteNotes.ts'

const refusal = (message: string) => new TRPCError({ code: 'BAD_REQUEST', message })

async function isInUse(database: Database, ownerId: string, path: string): Promise<boolean> {
  const note = await database
    .selectFrom('noteTag')
    .select('noteId')
    .where('ownerId', '=', ownerId)
    .where('path', '=', path)
    .executeTakeFirst()
  return note !== undefined
}

/** Renames a tag, or merges it into an existing one. */
export function renameTag(database: Database, ownerId: string, id: string, newName: string): Promise<void> {
  if (extractHashtags(`#${newName}`)[0] !== `#${newName}`) {
    throw refusal(`A tag can't contain spaces, marks that end a sentence, or any of these: # / * < > " ' =`)
  }
  return database.transaction().execute(async (transaction) => {
    const { tag, tags, within } = await ownTags(transaction, ownerId, id)
    const newPath = tag.path.slice(0, tag.path.lastIndexOf('/') + 1) + newName
    if (newPath === tag.path) return
    const renamed = (path: string) => newPath + path.slice(tag.path.length)

    for (const old of within) {
      const path = renamed(old.path)
      if (path.length > longestTagPath) throw refusal('This name is too long for a tag.')
      const known = tags.find((other) => other.path === path)
      const taken = known && (await isInUse(transaction, ownerId, path)) ? known : undefined
      // An unused tag of this name must not pass on its icon.
      const spare = taken ? old : known
      if (spare) await transaction.deleteFrom('tag').where('id', '=', spare.id).execute()
      await transaction
        .updateTable('tag')
        .set(taken ? { icon: taken.icon ?? old.icon } : { path })
        .where('id', '=', taken?.id ?? old.id)
        .execute()
    }
    await rewriteNotes(transaction, ownerId, tag.path, (path) => writeHashtag(renamed(path)))
  })
}
