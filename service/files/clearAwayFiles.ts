import { listed } from '../database/listed.ts'
import type { Database } from '../database/openDatabase.ts'
import type { FileStore } from './FileStore.ts'

/** Sets files aside that are not in the database, and brings back those that are. */
export const clearAwayFiles = (database: Database, files: FileStore) =>
  files.clearAway(async (names) => {
    const known = await database
      .selectFrom(listed(names))
      .innerJoin('file', 'file.storedAs', 'listed.value')
      .select('storedAs')
      .execute()
    return new Set(known.map(({ storedAs }) => storedAs))
  })
