import type { Database } from '../database/openDatabase.ts'
import { storedNameOf } from './filePath.ts'

/** Returns the file at a URL path, if it belongs to this user. */
export async function findOwnFile(database: Database, ownerId: string, path: string) {
  const storedAs = storedNameOf(path)
  if (!storedAs) return undefined
  const files = database.selectFrom('file').selectAll().where('ownerId', '=', ownerId)
  return files.where('storedAs', '=', storedAs).executeTakeFirst()
}
