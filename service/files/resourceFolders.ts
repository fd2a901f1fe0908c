import { randomUUID } from 'node:crypto'
import { TRPCError } from '@trpc/server'
import { sql } from 'kysely'
import type { z } from 'zod'
import { joinFolderPath, parentFolderPath, type ResourceFolder } from '../../src/contracts/files/resource.ts'
import type { resourceFolderInputs } from '../../src/contracts/files/resourceInputs.ts'
import type { Database } from '../database/openDatabase.ts'
import { refusal } from '../http/refusal.ts'

const ownFolders = (database: Database, ownerId: string) =>
  database
    .selectFrom('resourceFolder')
    .select(['id', 'path', 'sortOrder', 'createdAt'])
    .where('ownerId', '=', ownerId)

type Row = Awaited<ReturnType<ReturnType<typeof ownFolders>['execute']>>[number]

const toFolder = ({ createdAt, ...folder }: Row): ResourceFolder => ({
  ...folder,
  name: folder.path.slice(folder.path.lastIndexOf('/') + 1),
  createdAt: new Date(createdAt),
})

async function readFolder(database: Database, ownerId: string, id: string): Promise<ResourceFolder> {
  const folder = await ownFolders(database, ownerId).where('id', '=', id).executeTakeFirst()
  if (!folder) throw new TRPCError({ code: 'NOT_FOUND', message: 'This folder does not exist.' })
  return toFolder(folder)
}

async function requireFree(database: Database, ownerId: string, path: string) {
  const parent = parentFolderPath(path)
  const known = await ownFolders(database, ownerId).where('path', 'in', [path, parent]).execute()
  if (known.some((folder) => folder.path === path)) {
    throw new TRPCError({ code: 'CONFLICT', message: 'A folder of this name exists already.' })
  }
  if (parent && known.length === 0) throw refusal('The folder above does not exist.')
}

/** Matches a folder and its subfolders. */
const isWithin = (path: string, column: 'path' | 'deletedFolder' = 'path') =>
  sql<boolean>`(${sql.ref(column)} = ${path} OR substr(${sql.ref(column)}, 1, length(${path}) + 1) = ${`${path}/`})`

export const readFolderTree = async (database: Database, ownerId: string): Promise<ResourceFolder[]> =>
  (await ownFolders(database, ownerId).orderBy('path').execute()).map(toFolder)

export const createFolder = (
  database: Database,
  ownerId: string,
  { id = randomUUID(), parentPath, name }: z.output<typeof resourceFolderInputs.create>,
) =>
  database.transaction().execute(async (transaction) => {
    const sentBefore = await ownFolders(transaction, ownerId).where('id', '=', id).executeTakeFirst()
    if (sentBefore) return toFolder(sentBefore)
    const foreign = transaction.selectFrom('resourceFolder').select('id').where('id', '=', id)
    if (await foreign.executeTakeFirst()) {
      throw new TRPCError({ code: 'CONFLICT', message: "This folder can't be stored under its id." })
    }
    const path = joinFolderPath(parentPath, name)
    await requireFree(transaction, ownerId, path)
    await transaction
      .insertInto('resourceFolder')
      .values({ id, ownerId, path, sortOrder: 0, createdAt: Date.now() })
      .execute()
    return readFolder(transaction, ownerId, id)
  })

/** Returns the id of the folder at this path, which is created with those above it if it is missing. */
export async function ensureFolder(database: Database, ownerId: string, path: string): Promise<string> {
  const known = await ownFolders(database, ownerId).where('path', '=', path).executeTakeFirst()
  if (known) return known.id
  const parent = parentFolderPath(path)
  if (parent) await ensureFolder(database, ownerId, parent)
  const id = randomUUID()
  await database
    .insertInto('resourceFolder')
    .values({ id, ownerId, path, sortOrder: 0, createdAt: Date.now() })
    .execute()
  return id
}

/**
 * Renames or moves a folder with its subfolders. In a transaction: two windows that move two folders into each other at the
 * same time would leave both without a way to them.
 */
export const changeFolderPath = (
  database: Database,
  ownerId: string,
  id: string,
  newPath: (folder: ResourceFolder) => string,
) =>
  database.transaction().execute(async (transaction) => {
    const folder = await readFolder(transaction, ownerId, id)
    const path = newPath(folder)
    if (path === folder.path) return folder
    if (path.startsWith(`${folder.path}/`)) throw refusal('A folder cannot be moved into itself.')
    await requireFree(transaction, ownerId, path)
    await transaction
      .updateTable('resourceFolder')
      .set({ path: sql`${path} || substr(path, length(${folder.path}) + 1)` })
      .where('ownerId', '=', ownerId)
      .where(isWithin(folder.path))
      .execute()
    // Files in the trash would bring the former folder back.
    await transaction
      .updateTable('file')
      .set({ deletedFolder: sql`${path} || substr(deletedFolder, length(${folder.path}) + 1)` })
      .where('ownerId', '=', ownerId)
      .where(isWithin(folder.path, 'deletedFolder'))
      .execute()
    return readFolder(transaction, ownerId, id)
  })

/**
 * Deletes a folder with its subfolders. Its files move to the trash and can be restored to it. Returns what undo restores:
 * no files that were in the trash before.
 */
export const deleteFolder = (
  database: Database,
  ownerId: string,
  id: string,
): Promise<{ paths: string[]; fileIds: string[] }> =>
  database.transaction().execute(async (transaction) => {
    const { path } = await readFolder(transaction, ownerId, id)
    const within = ownFolders(transaction, ownerId).where(isWithin(path))
    const folders = within.clearSelect().select('id')
    const paths = await within.orderBy('path').execute()
    const files = await transaction
      .selectFrom('file')
      .select('id')
      .where('folderId', 'in', folders)
      .where('trashed', '=', 0)
      .execute()
    await transaction
      .updateTable('file')
      .set({
        trashed: true,
        deletedFolder: sql`(SELECT path FROM resourceFolder WHERE resourceFolder.id = file.folderId)`,
      })
      .where('folderId', 'in', folders)
      .execute()
    await transaction.deleteFrom('resourceFolder').where('id', 'in', folders).execute()
    return { paths: paths.map((folder) => folder.path), fileIds: files.map((file) => file.id) }
  })

/** Creates folders anew that were deleted, also empty ones. */
export const restoreFolders = (database: Database, ownerId: string, paths: string[]) =>
  database.transaction().execute(async (transaction) => {
    for (const path of paths) await ensureFolder(transaction, ownerId, path)
  })
