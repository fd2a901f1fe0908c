import { randomUUID } from 'node:crypto'
import { TRPCError } from '@trpc/server'
import type { Note, NoteKind } from '../../src/contracts/notes/note.ts'
import { longestText, type NoteChange, tooLongText } from '../../src/contracts/notes/noteInputs.ts'
import { awardSparks } from '../companion/awardSparks.ts'
import { now } from '../database/clock.ts'
import type { Database } from '../database/openDatabase.ts'
import { isTick } from './isTick.ts'
import { hasNewVersion, keepVersions } from './keepVersions.ts'
import { writeNoteIndex } from './noteIndex.ts'
import { hasOtherFiles, requireFreeFiles, writeAttachments, writeReferences } from './noteLinks.ts'
import { writeNoteTags } from './noteTags.ts'
import { noSuchNote, readNote, readNotes } from './readNotes.ts'

/** Excludes tags, which are derived from the text. */
interface StoredChange extends Omit<NoteChange, 'tagPaths'> {
  type?: NoteKind
  /** Refuses the change if the note is newer. */
  baseVersion?: number
  /** Takes back a deletion: the note is shared as before. */
  isUndo?: boolean
  /** Brings an earlier version back. The current one is kept, however little they differ. */
  isRestored?: boolean
  undoneVersion?: number
}

/** Members that map to a column of the same name. */
type Column = Exclude<
  keyof StoredChange,
  'metadata' | 'references' | 'attachmentIds' | 'baseVersion' | 'isUndo' | 'isRestored' | 'undoneVersion'
>

async function writeParts(database: Database, ownerId: string, id: string, change: StoredChange) {
  const { content, references, attachmentIds } = change
  if (content !== undefined) await writeNoteTags(database, ownerId, id, content)
  if (references) await writeReferences(database, ownerId, id, references)
  if (attachmentIds) await writeAttachments(database, ownerId, id, attachmentIds)
}

/** Returns the note that the client has already sent under this id, if its answer was lost. */
async function findSentBefore(database: Database, ownerId: string, id: string): Promise<Note | undefined> {
  const [own] = await readNotes(database, ownerId, [id])
  if (own) return own
  const foreign = await database.selectFrom('note').select('id').where('id', '=', id).executeTakeFirst()
  if (foreign) throw new TRPCError({ code: 'CONFLICT', message: "This note can't be stored under its id." })
}

interface NewNote extends StoredChange {
  id?: string
  type: NoteKind
  content: string
  /** Refuses files that the note can't have. Old drafts of people name such files, and their text must be stored. */
  needsFiles?: boolean
}

export const createNote = (database: Database, ownerId: string, note: NewNote): Promise<Note> =>
  database.transaction().execute((transaction) => writeNote(transaction, ownerId, note))

/** For several notes in one transaction. */
export async function writeNote(transaction: Database, ownerId: string, note: NewNote): Promise<Note> {
  const { id = randomUUID(), type, content, title = null } = note
  const sentBefore = note.id && (await findSentBefore(transaction, ownerId, note.id))
  if (sentBefore) return sentBefore
  if (note.needsFiles) await requireFreeFiles(transaction, ownerId, note.attachmentIds ?? [])
  const time = now()
  await transaction
    .insertInto('note')
    .values({
      id,
      ownerId,
      type,
      title,
      content,
      version: 1,
      isTop: false,
      pinnedAt: 0,
      unpinnedAt: 0,
      archived: false,
      trashed: false,
      metadataJson: '{}',
      createdAt: time,
      updatedAt: time,
    })
    .execute()
  await writeNoteIndex(transaction, id)
  await writeParts(transaction, ownerId, id, note)
  await awardSparks(transaction, ownerId, 'NOTE_CREATED', id)
  return readNote(transaction, ownerId, id)
}

/** Characters that can be added to an imported note that exceeds the limit. */
const roomToEdit = 100_000

/** Updates a note, and rejects texts that would take seconds to index. */
export async function updateNote(database: Database, ownerId: string, id: string, change: StoredChange) {
  await rejectTooLong(database, ownerId, id, change.content)
  return changeNote(database, ownerId, id, change)
}

export async function rejectTooLong(database: Database, ownerId: string, id: string, text = '') {
  if (text.length <= longestText) return
  const { content } = await readNote(database, ownerId, id)
  if (text.length > content.length + roomToEdit) {
    throw new TRPCError({ code: 'BAD_REQUEST', message: tooLongText })
  }
}

export const changeNote = (database: Database, ownerId: string, id: string, change: StoredChange) =>
  database.transaction().execute((transaction) => writeChange(transaction, ownerId, id, change))

/** For several changes in one transaction. */
export async function writeChange(
  transaction: Database,
  ownerId: string,
  id: string,
  change: StoredChange,
): Promise<Note> {
  const before = await transaction
    .selectFrom('note')
    .select(['type', 'title', 'content', 'isTop', 'trashed', 'version'])
    .where('ownerId', '=', ownerId)
    .where('id', '=', id)
    .executeTakeFirst()
  if (!before) throw noSuchNote()
  if (change.baseVersion && change.baseVersion < before.version) {
    throw new TRPCError({
      code: 'CONFLICT',
      message:
        'This note has changed since you read it. Read it again, and add your change to what it says now.',
    })
  }

  const { type = before.type, title = before.title, content = before.content } = change
  const isRewritten = type !== before.type || title !== before.title || content !== before.content
  const { attachmentIds } = change
  const isTicked = type === before.type && title === before.title && isTick(before.content, content)
  // Twenty ticks a day would store the whole list as often.
  const isMinor = isTicked && !change.isRestored && (await hasNewVersion(transaction, id))
  const isKept = isRewritten && !isMinor
  // Removed files can only be found through a version that lists them.
  if (isKept || (attachmentIds && (await hasOtherFiles(transaction, ownerId, id, attachmentIds)))) {
    await keepVersions(transaction, [id])
  }
  const { isTop = before.isTop === 1, archived, trashed, metadata } = change
  const time = now()
  // A pin doesn't count, nor does archiving: old notes would come first in the search. What is restored is new, or the task that
  // archives old notes would take it again.
  const isDated = isRewritten || (change.isTop === undefined && !archived && !change.isUndo)
  const isWrittenOn = change.undoneVersion && change.undoneVersion < before.version
  const updatedAt = isWrittenOn ? undefined : change.updatedAt?.getTime()
  await transaction
    .updateTable('note')
    .set({
      type,
      title,
      content,
      isTop,
      archived,
      trashed,
      createdAt: change.createdAt?.getTime(),
      updatedAt: updatedAt ?? (isDated ? time : undefined),
    } satisfies Record<Column, unknown>)
    .set({
      version: before.version + 1,
      pinnedAt: isTop && !before.isTop ? time : undefined,
      unpinnedAt: !isTop && before.isTop ? time : undefined,
      metadataJson: metadata === undefined ? undefined : JSON.stringify(metadata),
    })
    .where('id', '=', id)
    .execute()
  // People who have thrown a note away don't expect others to read it again, unless they publish it anew. Its post on the blog
  // goes with the link.
  if (before.trashed && trashed === false && !change.isUndo) {
    await transaction.deleteFrom('noteShare').where('noteId', '=', id).execute()
  }
  if (title !== before.title || content !== before.content) await writeNoteIndex(transaction, id)
  await writeParts(transaction, ownerId, id, change)
  if (content !== before.content) {
    // Once a day for each note.
    const day = new Date(time).toISOString().slice(0, 10)
    await awardSparks(transaction, ownerId, 'NOTE_UPDATED', `${id} ${day}`)
  }
  return readNote(transaction, ownerId, id)
}
