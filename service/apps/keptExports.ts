import { sql } from 'kysely'
import type { Database } from '../database/openDatabase.ts'
import type { Tables } from '../database/tables.ts'
import { exportAppData } from './exportAppData.ts'

/** Milliseconds. */
const aDay = 86_400_000

/** Writes down all data of an App, sealed and part by part: at once, much of it would hold up everybody. */
export async function keepExport(
  database: Database,
  { installationId, ownerId, appId }: Omit<Tables['appExport'], 'expiresAt'>,
) {
  // Of a service that ended meanwhile.
  await database.deleteFrom('appExport').where('installationId', '=', installationId).execute()
  await database
    .insertInto('appExport')
    .values({ installationId, ownerId, appId, expiresAt: Date.now() + aDay })
    .execute()
  let position = 0
  for await (const text of exportAppData(database, installationId)) {
    await database
      .insertInto('appExportPart')
      .values({ installationId, position: position++, sealedText: sql<string>`seal(${text})` })
      .execute()
  }
}

/** The export of an App that is gone, with its size in bytes. */
export const findExport = (database: Database, ownerId: string, installationId: string) =>
  database
    .selectFrom('appExport')
    .innerJoin('appExportPart', 'appExportPart.installationId', 'appExport.installationId')
    // Sealed texts are a third longer.
    .select(['appId', sql<number>`sum(octet_length(sealedText)) * 3 / 4`.as('size')])
    .where('appExport.installationId', '=', installationId)
    .where('ownerId', '=', ownerId)
    .where('expiresAt', '>', Date.now())
    .groupBy('appExport.installationId')
    .executeTakeFirst()

/** The JSON text of an export, part by part. */
export async function* readExport(database: Database, installationId: string): AsyncGenerator<string> {
  for (let position = 0; ; position++) {
    const part = await database
      .selectFrom('appExportPart')
      .select(sql<string | null>`unseal(sealedText)`.as('text'))
      .where('installationId', '=', installationId)
      .where('position', '=', position)
      .executeTakeFirst()
    if (!part) return
    if (part.text === null) throw new Error('This export was encrypted for another data folder')
    yield part.text
  }
}

export const deleteOldExports = (database: Database) =>
  database.deleteFrom('appExport').where('expiresAt', '<=', Date.now()).execute()
