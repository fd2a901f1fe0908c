import { TRPCError } from '@trpc/server'
import type { Note, NoteVersion } from '../../src/contracts/notes/note.ts'
import { isOwn, listed } from '../database/listed.ts'
import type { Database } from '../database/openDatabase.ts'
import { attachmentsOfVersion, readAttachments } from './noteParts.ts'
import { readNote } from './readNotes.ts'
import { changeNote } from './saveNote.ts'

const ownVersions = (database: Database, ownerId: string, noteId: string) =>
  database
    .selectFrom('noteVersion')
    .innerJoin('note', 'note.id', 'noteVersion.noteId')
    .where('note.ownerId', '=', ownerId)
    .where('note.id', '=', noteId)
    .selectAll('noteVersion')

/** Returns earlier versions, newest first. */
export async function readHistory(
  database: Database,
  ownerId: string,
  noteId: string,
  limit = 200,
): Promise<NoteVersion[]> {
  const versions = await ownVersions(database, ownerId, noteId)
    .select(attachmentsOfVersion.as('attachments'))
    .orderBy('noteVersion.version', 'desc')
    .limit(limit)
    .execute()
  if (versions.length === 0) await readNote(database, ownerId, noteId)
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

/** Restores an earlier version. The current one is added to the history. */
export async function restoreVersion(
  database: Database,
  ownerId: string,
  noteId: string,
  version: number,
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
  return changeNote(database, ownerId, noteId, {
    type: state.type,
    title: state.title,
    content: state.content,
    references: JSON.parse(state.referencesJson),
    attachmentIds: files.map(({ id }) => id),
  })
}
