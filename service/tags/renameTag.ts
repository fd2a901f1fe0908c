import { sql } from 'kysely'
import { extractHashtags, longestTagPath } from '../../src/contracts/tags/hashtags/hashtags.ts'
import { writeHashtag } from '../../src/contracts/tags/hashtags/writeHashtag.ts'
import { listed } from '../database/listed.ts'
import type { Database } from '../database/openDatabase.ts'
import { refusal } from '../http/refusal.ts'
import { oneByOne } from './oneByOne.ts'
import { idsOf, ownTags } from './ownTags.ts'
import { rewriteNotes } from './rewriteNotes.ts'

/** Returns those of the paths that notes use. */
async function usedPaths(database: Database, ownerId: string, paths: string[]): Promise<Set<string>> {
  const used = await database
    .selectFrom('noteTag')
    .select('path')
    .distinct()
    .where('ownerId', '=', ownerId)
    .where('path', 'in', (eb) => eb.selectFrom(listed(paths)).select('value'))
    .execute()
  return new Set(used.map(({ path }) => path))
}

/** Notes that had both of two joined tags in a line of tags would have the same one twice. */
function eachOnce(content: string, hashtags: ReadonlySet<string>): string {
  return content.replace(/^#\S+(?: #\S+)+$/gm, (line) =>
    line
      .split(' ')
      .filter((tag, index, tags) => !hashtags.has(tag) || tags.indexOf(tag) === index)
      .join(' '),
  )
}

/** Renames a tag, or merges it into an existing one. */
export function renameTag(database: Database, ownerId: string, id: string, newName: string): Promise<void> {
  if (extractHashtags(`#${newName}`)[0] !== `#${newName}`) {
    throw refusal(`A tag can't contain spaces, marks that end a sentence, or any of these: # / * < > " ' =`)
  }
  return oneByOne(ownerId, async () => {
    const { tag, within } = await ownTags(database, ownerId, id)
    const newPath = tag.path.slice(0, tag.path.lastIndexOf('/') + 1) + newName
    if (newPath === tag.path) return
    const renamed = (path: string) => newPath + path.slice(tag.path.length)
    const newPaths = within.map(({ path }) => renamed(path))
    if (newPaths.some(({ length }) => length > longestTagPath)) {
      throw refusal('This name is too long for a tag.')
    }
    // Read now: later, the renamed notes use all of these paths.
    const taken = await usedPaths(database, ownerId, newPaths)
    const hashtags = new Set([...taken].map(writeHashtag))
    await rewriteNotes(database, ownerId, {
      tagPath: tag.path,
      rewrite: (path) => writeHashtag(renamed(path)),
      tidy: (content) => eachOnce(content, hashtags),
      async finish(transaction) {
        const { tags, within } = await ownTags(transaction, ownerId, id)
        const joined = within.filter(({ path }) => taken.has(renamed(path)))
        for (const { path, icon, sortOrder } of joined.filter((old) => old.icon || old.sortOrder !== 0)) {
          await transaction
            .updateTable('tag')
            .set({
              icon: sql`coalesce(icon, ${icon})`,
              sortOrder: sql`iif(sortOrder = 0, ${sortOrder}, sortOrder)`,
            })
            .where('ownerId', '=', ownerId)
            .where('path', '=', renamed(path))
            .execute()
        }
        // An unused tag of this name must not pass on its icon.
        const names = new Set(within.map(({ path }) => renamed(path)))
        const unused = tags.filter(({ path }) => names.has(path) && !taken.has(path))
        await transaction
          .deleteFrom('tag')
          .where('id', 'in', idsOf([...joined, ...unused]))
          .execute()
        await transaction
          .updateTable('tag')
          .set({ path: sql<string>`${newPath} || substr(path, length(${tag.path}) + 1)` })
          .where('id', 'in', idsOf(within))
          .execute()
      },
    })
  })
}
