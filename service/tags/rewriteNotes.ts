import { rewriteHashtags } from '../../src/contracts/tags/hashtags/noteHashtags.ts'
import { inPieces } from '../database/inPieces.ts'
import type { Database } from '../database/openDatabase.ts'
import { keepVersions } from '../notes/keepVersions.ts'
import { writeNoteIndex } from '../notes/noteIndex.ts'
import { writeNoteTags } from '../notes/noteTags.ts'
import { isWithin } from './ownTags.ts'

interface Change {
  tagPath: string
  rewrite: (path: string, written: string) => string
  /** Gets the whole text after that. */
  tidy?: (content: string) => string
  /** Changes the tag itself, in the transaction that finds no more notes with it. */
  finish: (database: Database) => Promise<void>
}

/**
 * Rewrites a tag and its descendants in all notes, including archived and trashed ones, because the next save would
 * restore old tags. Doesn't change `updatedAt`. If the service ends meanwhile, the rest of the notes keep the old tag, and the
 * change can be repeated.
 */
export async function rewriteNotes(database: Database, ownerId: string, change: Change): Promise<void> {
  // Somebody may write the old tag into a finished note meanwhile, which then has a newer version.
  const done = new Map<string, number>()
  let left: string[] = []

  await inPieces(database, async (transaction) => {
    if (left.length === 0) {
      const tagged = await notesWith(transaction, ownerId, change.tagPath)
      left = tagged.flatMap(({ id, version }) => (done.get(id) === version ? [] : id))
    }
    const id = left.pop()
    if (!id) {
      await change.finish(transaction)
      return false
    }
    const version = await rewriteNote(transaction, ownerId, id, change)
    if (version) done.set(id, version)
    return true
  })
}

const notesWith = (database: Database, ownerId: string, tagPath: string) =>
  database
    .selectFrom('noteTag')
    .innerJoin('note', 'note.id', 'noteId')
    .select(['note.id', 'version'])
    .where('noteTag.ownerId', '=', ownerId)
    .where('path', '=', tagPath)
    .execute()

/** Returns the new version, or nothing if the note was deleted meanwhile. */
async function rewriteNote(
  database: Database,
  ownerId: string,
  id: string,
  { tagPath, rewrite, tidy }: Change,
) {
  const note = database.selectFrom('note').select(['content', 'version']).where('id', '=', id)
  const old = await note.executeTakeFirst()
  if (!old) return undefined
  const rewritten = rewriteHashtags(old.content, (path, written) =>
    isWithin(path, tagPath) ? rewrite(path, written) : written,
  )
  const content = tidy ? tidy(rewritten) : rewritten
  const version = old.version + 1
  await keepVersions(database, [id])
  await database.updateTable('note').set({ content, version }).where('id', '=', id).execute()
  await writeNoteIndex(database, id)
  await writeNoteTags(database, ownerId, id, content)
  return version
}
