import { randomUUID } from 'node:crypto'
import { TRPCError } from '@trpc/server'
import type { Insertable } from 'kysely'
import { type Attachment, copyName } from '../../src/contracts/files/resource.ts'
import { listed } from '../database/listed.ts'
import type { Database } from '../database/openDatabase.ts'
import { writeChange } from '../notes/saveNote.ts'
import type { FileStore } from './FileStore.ts'
import type { FileTables } from './fileTables.ts'
import { readAttachmentsById } from './readAttachments.ts'
import { restoreFiles } from './restoreFiles.ts'

interface Storage {
  database: Database
  files: FileStore
  userId: string
}

export async function renameAttachment(
  { database, userId }: Storage,
  id: string,
  name: string,
): Promise<Attachment> {
  await database
    .updateTable('file')
    .set({ name })
    .where('ownerId', '=', userId)
    .where('id', '=', id)
    .execute()
  const [file] = await readAttachmentsById(database, userId, [id])
  if (!file) throw noSuchFile()
  return file
}

const noSuchFile = () => new TRPCError({ code: 'NOT_FOUND', message: 'This file does not exist.' })

/** Skips missing files, as all bulk operations do, unless none is left. */
export async function moveAttachments({ database, userId }: Storage, ids: string[], folderId: string | null) {
  if (folderId !== null) {
    const folder = await database
      .selectFrom('resourceFolder')
      .select('id')
      .where('ownerId', '=', userId)
      .where('id', '=', folderId)
      .executeTakeFirst()
    if (!folder) throw new TRPCError({ code: 'NOT_FOUND', message: 'This folder does not exist.' })
  }
  const { numUpdatedRows } = await database
    .updateTable('file')
    .set({ folderId })
    .where('ownerId', '=', userId)
    .where('id', 'in', ids)
    .where('trashed', '=', 0)
    .executeTakeFirst()
  if (numUpdatedRows === 0n) throw noSuchFile()
}

/** Copies stay in the folder of the original and belong to no note. */
export async function duplicateAttachments(
  { database, files, userId }: Storage,
  ids: string[],
): Promise<Attachment[]> {
  const originals = await database
    .selectFrom(listed(ids))
    .innerJoin('file', 'file.id', 'listed.value')
    .selectAll('file')
    .where('ownerId', '=', userId)
    .where('trashed', '=', 0)
    .orderBy('listed.key')
    .execute()
  if (originals.length === 0) throw noSuchFile()
  const rows: Insertable<FileTables['file']>[] = []
  const now = Date.now()
  try {
    for (const original of originals) {
      rows.push({
        ...original,
        id: randomUUID(),
        name: copyName(original.name),
        storedAs: await files.duplicate(original.storedAs),
        noteId: null,
        trashed: false,
        // Copies of one moment would stand in any order, in lists that begin with the newest.
        createdAt: now - rows.length,
      })
    }
    await database.insertInto('file').values(rows).execute()
  } catch (error) {
    for (const { storedAs } of rows) await files.remove(storedAs)
    throw error
  }
  const copies = rows.map(({ id }) => id)
  return readAttachmentsById(database, userId, copies)
}

/** Milliseconds. Clients send a change again whose answer was lost within them. */
const longestLoss = 60_000

/** Returns the notes that went along, which undo restores with the files. */
export const trashAttachments = (
  { database, userId }: Storage,
  ids: string[],
  alsoDeleteNotes = false,
): Promise<{ noteIds: string[] }> =>
  database.transaction().execute(async (transaction) => {
    const files = await transaction
      .selectFrom('file')
      .select(['noteId', 'trashed'])
      .where('ownerId', '=', userId)
      .where('id', 'in', ids)
      .execute()
    await transaction
      .updateTable('file')
      .set({ trashed: true })
      .where('ownerId', '=', userId)
      .where('id', 'in', ids)
      .execute()
    if (!alsoDeleteNotes) return { noteIds: [] }
    const isSentAgain = files.every(({ trashed }) => trashed)
    const notes = await transaction
      .selectFrom('note')
      .select(['id', 'trashed'])
      .where(
        'id',
        'in',
        files.flatMap(({ noteId }) => noteId ?? []),
      )
      .where((eb) => {
        const isThere = eb('trashed', '=', 0)
        return isSentAgain ? eb.or([isThere, eb('updatedAt', '>', Date.now() - longestLoss)]) : isThere
      })
      .execute()
    for (const note of notes) {
      if (!note.trashed) await writeChange(transaction, userId, note.id, { trashed: true })
    }
    return { noteIds: notes.map(({ id }) => id) }
  })

/** Returns whether any had a link, which ends unless this takes back a deletion. */
export async function restoreAttachments({ database, userId }: Storage, ids: string[], isUndo = false) {
  const { restored, wereShared } = await database
    .transaction()
    .execute((transaction) => restoreFiles(transaction, userId, ids, isUndo))
  if (restored.length === 0) throw noSuchFile()
  return { wereShared }
}

/** Permanently deletes files in the trash. If another device has restored one, people must not believe that it is gone. */
export async function purgeAttachments(storage: Storage, ids: string[]) {
  const restored = await storage.database
    .selectFrom('file')
    .select('id')
    .where('ownerId', '=', storage.userId)
    .where('trashed', '=', 0)
    .where('id', 'in', ids)
    .executeTakeFirst()
  if (restored) throw new TRPCError({ code: 'CONFLICT', message: 'A file is not in the recycle bin.' })
  await deleteTrashed(storage, ids)
}

export async function deleteTrashed({ database, files, userId }: Storage, ids: string[]) {
  const purged = await database
    .deleteFrom('file')
    .where('ownerId', '=', userId)
    .where('trashed', '=', 1)
    .where('id', 'in', ({ selectFrom }) => selectFrom(listed(ids)).select('listed.value'))
    .returning('storedAs')
    .execute()
  files.removeAll(purged)
}
