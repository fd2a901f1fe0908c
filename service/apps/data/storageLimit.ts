import { sql } from 'kysely'
import type { Database } from '../../database/openDatabase.ts'
import { DataRefusal } from './DataRefusal.ts'

/** Bytes that one installation may store. */
const mostBytes = 100 * 1_048_576

/** Bytes. Empty records take room as well. */
const overhead = 200

export const sizeOf = (json: string) => Buffer.byteLength(json) + overhead

/** Refuses what no longer fits beside the App's other data. */
export async function refuseOverflow(database: Database, installationId: string, added: number) {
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
  if (added > 0 && used + added > mostBytes) throw new DataRefusal(413, 'STORAGE_FULL')
}
