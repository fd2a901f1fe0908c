import { sql } from 'kysely'
import type { z } from 'zod'
import { fileOrder } from '../../src/contracts/files/fileOrder.ts'
import { isByName } from '../../src/contracts/files/isByName.ts'
import type { Attachment, AttachmentListPage, UploadedFile } from '../../src/contracts/files/resource.ts'
import type { attachmentInputs } from '../../src/contracts/files/resourceInputs.ts'
import { searchable } from '../../src/contracts/searchable.ts'
import { isOwn, listed } from '../database/listed.ts'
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
    .select(
      sql<string | null>`coalesce(deletedFolder, (SELECT path FROM resourceFolder WHERE id = folderId))`.as(
        'folderPath',
      ),
    )
    .where(isOwn(ownerId))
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
  const rows = await ownFiles(database, ownerId)
    .innerJoin(listed(ids), 'listed.value', 'file.id')
    .orderBy('listed.key')
    .execute()
  return rows.map(toAttachment)
}

/** Filters by owner. Within a folder, its index leaves the fewest files to read, else that of the owner does. */
const isOwnIn = (folderId: string | null | undefined, ownerId: string) =>
  folderId ? isOwn(ownerId) : sql<boolean>`ownerId = ${ownerId}`

/** A page of the user's files: those of a folder by name, all others newest first. */
export async function listAttachments(
  database: Database,
  ownerId: string,
  input: z.output<typeof attachmentInputs.list>,
): Promise<AttachmentListPage> {
  const { folderId, filter, trashed = false, query, cursor, limit } = input
  let files = ownFiles(database, ownerId)
    .where(isOwnIn(folderId, ownerId))
    .where('trashed', '=', trashed ? 1 : 0)
  if (folderId === null || filter === 'unfiled') files = files.where('folderId', 'is', null)
  else if (folderId !== undefined) files = files.where('folderId', '=', folderId)
  if (filter === 'with-note') files = files.where('noteId', 'is not', null)
  if (query) files = files.where(sql<boolean>`instr(foldCase(name), ${searchable(query)}) > 0`)
  if (isByName(input)) {
    // Almost in order, thousands are sorted ten times as fast.
    const names = await files.clearSelect().select(['id', 'name']).orderBy('name').execute()
    const { ids, nextCursor } = pageByName(names, input)
    return { items: await readAttachmentsById(database, ownerId, ids), nextCursor }
  }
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

/** SQLite can't compare names as people do. The cursor is the last file, which may be gone when the next page is loaded. */
function pageByName(
  files: Pick<Row, 'id' | 'name'>[],
  { cursor, limit, language }: z.output<typeof attachmentInputs.list>,
) {
  const compare = fileOrder(language)
  const [, id = '', name = ''] = /^([^/]*)\/(.*)$/s.exec(cursor ?? '') ?? []
  const rest = files.filter((file) => !cursor || compare(file, { id, name }) > 0).sort(compare)
  const page = rest.slice(0, limit)
  const end = rest.length > limit ? page.at(-1) : undefined
  return { ids: page.map((file) => file.id), nextCursor: end && `${end.id}/${end.name}` }
}

/** The files of a folder that were uploaded from people's devices. */
export const listUploads = (
  database: Database,
  ownerId: string,
  folderId: string | null,
): Promise<UploadedFile[]> =>
  database
    .selectFrom('file')
    .select(['name', 'size', 'modifiedAt'])
    .where(isOwnIn(folderId, ownerId))
    .where('folderId', 'is', folderId)
    .where('trashed', '=', 0)
    .where('modifiedAt', 'is not', null)
    .$narrowType<{ modifiedAt: number }>()
    .execute()
