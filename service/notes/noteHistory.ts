import { TRPCError } from '@trpc/server'
import { sql } from 'kysely'
import type { z } from 'zod'
import type { Note, NoteVersion } from '../../src/contracts/notes/note.ts'
import type { noteInputs } from '../../src/contracts/notes/noteInputs.ts'
import { isOwn, listed } from '../database/listed.ts'
import type { Database } from '../database/openDatabase.ts'
import { attachmentsOfVersion, readAttachments } from './noteParts.ts'
import { requireNote } from './readNotes.ts'
import { rejectTooLong, writeChange } from './saveNote.ts'
import { countFitting } from './shortenPage.ts'

const ownVersions = (database: Database, ownerId: string, noteId: string) =>
  database
    .selectFrom('noteVersion')
    .innerJoin('note', 'note.id', 'noteVersion.noteId')
    .where('note.ownerId', '=', ownerId)
    .where('note.id', '=', noteId)
    .selectAll('noteVersion')

/** Returns earlier versions, newest first: as many as fit into one answer, from the one before `before` on. */
export async function readHistory(
  database: Database,
  ownerId: string,
  { id: noteId, limit = 200, before = Number.MAX_SAFE_INTEGER }: z.output<typeof noteInputs.history>,
): Promise<NoteVersion[]> {
  const page = ownVersions(database, ownerId, noteId)
    .where('noteVersion.version', '<', before)
    .orderBy('noteVersion.version', 'desc')
  const sizes = await page
    .clearSelect()
    .select(sql<number>`octet_length(noteVersion.content)`.as('size'))
    .limit(limit)
    .execute()
  if (sizes.length === 0) {
    await requireNote(database, ownerId, noteId)
    return []
  }
  const versions = await page
    .select(attachmentsOfVersion.as('attachments'))
    .limit(countFitting(sizes.map(({ size }) => size)))
    .execute()
  return versions.map((kept) => ({
    version: kept.version,
    type: kept.type,
    title: kept.title,
    content: kept.content,
    tagPaths: JSON.parse(kept.tagPathsJson),
    references: JSON.parse(kept.referencesJson),
    attachments: readAttachments(kept.attachments),
    createdAt: new Date(kept.createdAt),
  }))
}

/**
 * Restores an earlier version. The current one is added to the history, and after it what its writer has not sent yet:
 * nobody else ever reads that.
 */
export async function restoreVersion(
  database: Database,
  ownerId: string,
  { id: noteId, version, unsent }: z.output<typeof noteInputs.restoreVersion>,
): Promise<Note> {
  const state = await ownVersions(database, ownerId, noteId)
    .where('noteVersion.version', '=', version)
    .executeTakeFirst()
  if (!state) throw new TRPCError({ code: 'NOT_FOUND', message: 'This version does not exist.' })
  const files = await database
    .selectFrom(listed(JSON.parse(state.attachmentIdsJson)))
    .innerJoin('file', 'file.id', 'listed.value')
    // Files that were moved to another note stay there.
    .where((eb) => eb.or([eb('noteId', 'is', null), eb('noteId', '=', noteId)]))
    .where(isOwn(ownerId))
    .orderBy('listed.key')
    .select('id')
    .execute()
  await rejectTooLong(database, ownerId, noteId, unsent)
  return database.transaction().execute(async (transaction) => {
    if (unsent !== undefined) await writeChange(transaction, ownerId, noteId, { content: unsent })
    return writeChange(transaction, ownerId, noteId, {
      type: state.type,
      title: state.title,
      content: state.content,
      references: JSON.parse(state.referencesJson),
      attachmentIds: files.map(({ id }) => id),
      isRestored: true,
    })
  })
}
