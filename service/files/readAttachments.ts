import { sql } from 'kysely'
import type { z } from 'zod'
import type { Attachment, AttachmentListPage } from '../../src/contracts/files/resource.ts'
import type { attachmentInputs } from '../../src/contracts/files/resourceInputs.ts'
import { searchable } from '../../src/contracts/searchable.ts'
import type { Database } from '../database/openDatabase.ts'
import { readCursor, writeCursor } from '../notes/listPosition.ts'
import { filePath } from './filePath.ts'

const ownFiles = (database: Database, ownerId: string) =>
  database
    .selectFrom('file')
    .select(['id', 'name', 'storedAs', 'mime', 'size', 'folderId', 'noteId', 'trashed', 'createdAt'])
    .select(
      sql<0 | 1>`EXISTS (
        SELECT 1 FROM fileShare WHERE fileId = file.id AND (expiresAt IS NULL OR expiresAt > ${Date.now()})
      )`.as('isShared'),
    )
    .where('ownerId', '=', ownerId)
    .where('conversationId', 'is', null)

type Row = Awaited<ReturnType<ReturnType<typeof ownFiles>['execute']>>[number]

const toAttachment = ({ storedAs, trashed, isShared, createdAt, ...file }: Row): Attachment => ({
  ...file,
  path: filePath({ storedAs }),
  trashed: trashed === 1,
  isShared: isShared === 1,
  createdAt: new Date(createdAt),
})

export async function readAttachmentsById(database: Database, ownerId: string, ids: string[]) {
  const rows = await ownFiles(database, ownerId).where('id', 'in', ids).execute()
  return ids.flatMap((id) => rows.find((row) => row.id === id) ?? []).map(toAttachment)
}

/** A page of the user's files, newest first. */
export async function listAttachments(
  database: Database,
  ownerId: string,
  { folderId, filter, trashed = false, query, cursor, limit }: z.output<typeof attachmentInputs.list>,
): Promise<AttachmentListPage> {
  let files = ownFiles(database, ownerId).where('trashed', '=', trashed ? 1 : 0)
  if (folderId === null || filter === 'unfiled') files = files.where('folderId', 'is', null)
  else if (folderId !== undefined) files = files.where('folderId', '=', folderId)
  if (filter === 'with-note') files = files.where('noteId', 'is not', null)
  if (query) files = files.where(sql<boolean>`instr(foldCase(name), ${searchable(query)}) > 0`)
  if (cursor !== undefined) {
    const last = readCursor(cursor)
    files = files.where(({ eb, refTuple, tuple }) =>
      eb(refTuple('createdAt', 'id'), '<', tuple(last.time, last.id)),
    )
  }
  // Fetches one extra row to detect a next page.
  const found = await files
    .orderBy('createdAt', 'desc')
    .orderBy('id', 'desc')
    .limit(limit + 1)
    .execute()
  const page = found.slice(0, limit)
  const end = page.at(-1)
  const items = page.map(toAttachment)
  if (!end || found.length <= limit) return { items }
  return { items, nextCursor: writeCursor({ id: end.id, time: end.createdAt, since: 0, pinned: false }) }
}
