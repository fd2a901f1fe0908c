import { TRPCError } from '@trpc/server'
import type { Note } from '../../src/contracts/notes/note.ts'
import { isOwn, listed } from '../database/listed.ts'
import type { Database } from '../database/openDatabase.ts'
import { readStored } from '../database/readStored.ts'
import * as parts from './noteParts.ts'

/** Returns the user's notes in the order of `ids`. Skips missing notes and those of other users. */
export async function readNotes(database: Database, ownerId: string, ids: string[]): Promise<Note[]> {
  const rows = await database
    .selectFrom(listed(ids))
    .innerJoin('note', 'note.id', 'listed.value')
    .leftJoin('noteShare', (join) => join.onRef('noteShare.noteId', '=', 'note.id').on(parts.isLinkOffered))
    .where(isOwn(ownerId))
    .orderBy('listed.key')
    .select(['id', 'type', 'title', 'content', 'version', 'isTop', 'archived', 'trashed', 'metadataJson'])
    .select(['createdAt', 'updatedAt'])
    .select(['token as shareEncryptedUrl', 'expiresAt as shareExpiry', 'theme as shareTheme', 'isPostLink'])
    .select((eb) => [
      'showAuthor as shareShowAuthor',
      eb.fn<string | null>('unseal', ['sealedPassword']).as('sharePassword'),
      eb('sealedPassword', 'is not', null).$castTo<0 | 1>().as('shareHasPassword'),
    ])
    .select([
      parts.tagPaths.as('tagPaths'),
      parts.referencedIds.as('references'),
      parts.referringIds.as('referencedBy'),
      parts.attachments.as('attachments'),
      parts.historyCount.as('historyCount'),
      parts.commentCount.as('commentCount'),
      parts.isPost.as('isPost'),
      parts.publishedAt.as('publishedAt'),
      parts.postCommentCount.as('postCommentCount'),
    ])
    .execute()

  return rows.map(({ metadataJson, shareExpiry, publishedAt, isPost, isPostLink, ...row }) => {
    const references: string[] = JSON.parse(row.references)
    const referencedBy: string[] = JSON.parse(row.referencedBy)
    return {
      ...row,
      showOnProfile: isPost === 1,
      publishedAt: publishedAt === null ? null : new Date(publishedAt),
      isShare: isPostLink === 0,
      shareExpiryDate: shareExpiry === null ? null : new Date(shareExpiry),
      shareHasPassword: row.shareHasPassword === 1,
      shareShowAuthor: row.shareShowAuthor === null ? null : row.shareShowAuthor === 1,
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

/** Checks that it is the user's note, without reading its text. */
export async function requireNote(database: Database, ownerId: string, id: string): Promise<void> {
  const note = await database
    .selectFrom('note')
    .select('id')
    .where('ownerId', '=', ownerId)
    .where('id', '=', id)
    .executeTakeFirst()
  if (!note) throw noSuchNote()
}

export async function readNote(database: Database, ownerId: string, id: string): Promise<Note> {
  const [note] = await readNotes(database, ownerId, [id])
  if (!note) throw noSuchNote()
  return note
}
