import { sql } from 'kysely'
import { listed } from '../database/listed.ts'
import type { Database } from '../database/openDatabase.ts'
import { tagRowsOf } from '../database/tagRowsOf.ts'

/** Replaces the stored tags of a note with those in its text. */
export async function writeNoteTags(database: Database, ownerId: string, noteId: string, content: string) {
  const tags = tagRowsOf(content)
  const ownTags = tags.filter(({ position }) => position !== null).length
  const paths = listed(tags.map(({ path }) => path))

  await database.deleteFrom('noteTag').where('noteId', '=', noteId).execute()
  if (tags.length === 0) return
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
          sql<number | null>`iif(listed.key < ${ownTags}, listed.key, NULL)`.as('position'),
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
