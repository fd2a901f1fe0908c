import { TRPCError } from '@trpc/server'
import type { Note } from '../../src/contracts/note.ts'
import { isOwn, listed } from '../database/listed.ts'
import type { Database } from '../database/openDatabase.ts'
import { readStored } from '../database/readStored.ts'
import * as parts from './noteParts.ts'

/** Nobody shares or publishes here yet. */
const unshared = {
  isShare: false,
  shareEncryptedUrl: null,
  shareExpiryDate: null,
  sharePassword: null,
  shareHasPassword: false,
  shareTheme: null,
  shareShowAuthor: null,
  showOnProfile: false,
  publishedAt: null,
} satisfies Partial<Note>

/** The user's notes with these ids, in their order. What does not exist, or is somebody else's, is left out. */
export async function readNotes(database: Database, ownerId: string, ids: string[]): Promise<Note[]> {
  const rows = await database
    .selectFrom(listed(ids))
    .innerJoin('note', 'note.id', 'listed.value')
    .where(isOwn(ownerId))
    .orderBy('listed.key')
    .select(['id', 'type', 'title', 'content', 'version', 'isTop', 'archived', 'trashed', 'metadataJson'])
    .select(['createdAt', 'updatedAt'])
    .select([
      parts.tagPaths.as('tagPaths'),
      parts.referencedIds.as('references'),
      parts.referringIds.as('referencedBy'),
      parts.attachments.as('attachments'),
      parts.historyCount.as('historyCount'),
      parts.commentCount.as('commentCount'),
    ])
    .execute()

  return rows.map(({ metadataJson, ...row }) => {
    const references: string[] = JSON.parse(row.references)
    const referencedBy: string[] = JSON.parse(row.referencedBy)
    return {
      ...row,
      ...unshared,
      isTop: row.isTop === 1,
      archived: row.archived === 1,
      trashed: row.trashed === 1,
      tagPaths: JSON.parse(row.tagPaths),
      references: references.map((toNoteId) => ({ toNoteId })),
      referencedBy: referencedBy.map((fromNoteId) => ({ fromNoteId })),
      attachments: parts.readAttachments(row.attachments),
      metadata: readStored(metadataJson),
      createdAt: new Date(row.createdAt),
      updatedAt: new Date(row.updatedAt),
    }
  })
}

export const noSuchNote = () => new TRPCError({ code: 'NOT_FOUND', message: 'This note does not exist.' })

export async function readNote(database: Database, ownerId: string, id: string): Promise<Note> {
  const [note] = await readNotes(database, ownerId, [id])
  if (!note) throw noSuchNote()
  return note
}
