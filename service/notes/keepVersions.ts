import { now } from '../database/clock.ts'
import { listed } from '../database/listed.ts'
import type { Database } from '../database/openDatabase.ts'
import { attachmentIds, referencedIds, tagPaths } from './noteParts.ts'

/** Saves the current versions of notes before a change. */
export async function keepVersions(database: Database, noteIds: string[]) {
  await database
    .insertInto('noteVersion')
    .columns([
      'noteId',
      'version',
      'type',
      'title',
      'content',
      'createdAt',
      'tagPathsJson',
      'referencesJson',
      'attachmentIdsJson',
    ])
    .expression((eb) =>
      eb
        .selectFrom(listed(noteIds))
        .innerJoin('note', 'note.id', 'listed.value')
        .select(['id', 'version', 'note.type', 'title', 'content', 'updatedAt'])
        .select([
          tagPaths.as('tagPathsJson'),
          referencedIds.as('referencesJson'),
          attachmentIds.as('attachmentIdsJson'),
        ]),
    )
    .execute()
}

const day = 24 * 60 * 60 * 1000

/** Whether the history has a version of the last 24 hours. */
export async function hasNewVersion(database: Database, noteId: string): Promise<boolean> {
  const version = await database
    .selectFrom('noteVersion')
    .select('version')
    .where('noteId', '=', noteId)
    .where('createdAt', '>', now() - day)
    .executeTakeFirst()
  return version !== undefined
}
