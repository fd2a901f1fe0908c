import { sql } from 'kysely'
import type { Database } from '../../database/openDatabase.ts'
import { DataRefusal } from './DataRefusal.ts'

/** Bytes that one installation may store. */
const mostBytes = 100 * 1_048_576

/** The same for files, so that what people write always finds room. */
export const mostBytesWithFiles = 90 * 1_048_576

/** Bytes. Empty records take room as well. */
const overhead = 200

export const sizeOf = (json: string) => Buffer.byteLength(json) + overhead

/** Bytes that an App has stored. */
export async function usedBytes(database: Database, installationId: string): Promise<number> {
  const { used } = await database
    .selectNoFrom(
      sql<number>`
        (SELECT ifnull(sum(size), 0) FROM appEntity WHERE installationId = ${installationId}) +
        (SELECT ifnull(sum(size), 0) FROM appState WHERE installationId = ${installationId}) +
        (SELECT ifnull(sum(size), 0) FROM appAsset WHERE installationId = ${installationId}) +
        (SELECT ifnull(sum(length(sealedPayload)), 0) FROM appSecret WHERE installationId = ${installationId})
      `.as('used'),
    )
    .executeTakeFirstOrThrow()
  return used
}

/** Refuses what no longer fits beside the App's other data. */
export async function refuseOverflow(
  database: Database,
  installationId: string,
  added: number,
  most = mostBytes,
) {
  if (added <= 0) return
  if ((await usedBytes(database, installationId)) + added > most) throw new DataRefusal(413, 'STORAGE_FULL')
}
