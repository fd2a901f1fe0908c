import { sql } from 'kysely'
import { tagPathsOf } from '../../src/contracts/tags/hashtags/noteHashtags.ts'
import { listed } from '../database/listed.ts'
import type { Database } from '../database/openDatabase.ts'

/** Letters of all tags that a note's own ones lie in. More would hold up everybody while they are written. */
const mostLetters = 5_000_000

/** "a/b/c" lies in "a/b" and "a". */
function parentsOf(path: string): string[] {
  const names = path.split('/')
  return names.slice(1).map((_, index) => names.slice(0, index + 1).join('/'))
}

/** Replaces the stored tags of a note with those in its text. */
export async function writeNoteTags(database: Database, ownerId: string, noteId: string, content: string) {
  // SQLite replaces lone surrogates, so such a path would no longer match the text.
  const named = tagPathsOf(content.toWellFormed())
  const found = new Set(named)
  let room = mostLetters
  for (const path of named) {
    if (room < 0) break
    for (const parent of parentsOf(path)) {
      if (!found.has(parent)) room -= parent.length
      found.add(parent)
    }
  }
  const paths = listed([...found])

  await database.deleteFrom('noteTag').where('noteId', '=', noteId).execute()
  if (named.length === 0) return
  await database
    .insertInto('noteTag')
    .columns(['ownerId', 'path', 'noteId', 'position'])
    .expression((eb) =>
      eb
        .selectFrom(paths)
        .select([
          eb.val(ownerId).as('ownerId'),
          'listed.value',
          eb.val(noteId).as('noteId'),
          sql<number | null>`iif(listed.key < ${named.length}, listed.key, NULL)`.as('position'),
        ]),
    )
    .execute()
  // Existing tags keep their icon and position.
  await database
    .insertInto('tag')
    .orIgnore()
    .columns(['id', 'ownerId', 'path', 'sortOrder'])
    .expression((eb) =>
      eb
        .selectFrom(paths)
        .select([
          sql<string>`lower(hex(randomblob(16)))`.as('id'),
          eb.val(ownerId).as('ownerId'),
          'listed.value',
          eb.val(0).as('sortOrder'),
        ]),
    )
    .execute()
}
