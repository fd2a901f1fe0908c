import { rewriteHashtags } from '../../src/contracts/tags/hashtags/noteHashtags.ts'
import type { Database } from '../database/openDatabase.ts'
import { keepVersions } from '../notes/keepVersions.ts'
import { writeNoteIndex } from '../notes/noteIndex.ts'
import { writeNoteTags } from '../notes/noteTags.ts'
import { isWithin } from './ownTags.ts'

/**
 * Rewrites a tag and its descendants in all notes, including archived and trashed ones, because the next save would
 * restore old tags. Doesn't change `updatedAt`.
 */
export async function rewriteNotes(
  database: Database,
  ownerId: string,
  tagPath: string,
  rewrite: (path: string, written: string) => string,
) {
  const tagged = await database
    .selectFrom('noteTag')
    .select('noteId')
    .where('ownerId', '=', ownerId)
    .where('path', '=', tagPath)
    .execute()
  const noteIds = tagged.map(({ noteId }) => noteId)
  await keepVersions(database, noteIds)

  for (const id of noteIds) {
    const note = database.selectFrom('note').select('content').where('id', '=', id)
    const content = rewriteHashtags((await note.executeTakeFirstOrThrow()).content, (path, written) =>
      isWithin(path, tagPath) ? rewrite(path, written) : written,
    )
    await database
      .updateTable('note')
      .set((eb) => ({ content, version: eb('version', '+', 1) }))
      .where('id', '=', id)
      .execute()
    await writeNoteIndex(database, id)
    await writeNoteTags(database, ownerId, id, content)
  }
}
