import type { InstallationUsage } from '../../src/contracts/apps/marketplace/installation.ts'
import type { Database } from '../database/openDatabase.ts'
import { usedBytes } from './data/storageLimit.ts'
import { notInstalled } from './installations.ts'

/** How much an App has stored, also if only its data is left. */
export async function measureUsage(
  database: Database,
  ownerId: string,
  installationId: string,
): Promise<InstallationUsage> {
  const counts = await database
    .selectFrom('appInstallation')
    .select((eb) => {
      const recordsIn = (table: 'appEntity' | 'appSecret') =>
        eb.selectFrom(table).select('trashedAt').whereRef('installationId', '=', 'appInstallation.id')
      // An App may keep everything as secrets.
      const records = eb
        .selectFrom(recordsIn('appEntity').unionAll(recordsIn('appSecret')).as('record'))
        .select(eb.fn.countAll<number>().as('count'))
      return [
        records.where('trashedAt', 'is', null).as('entityCount'),
        records.where('trashedAt', 'is not', null).as('trashedEntityCount'),
        eb
          .selectFrom('appAsset')
          .select(eb.fn.countAll<number>().as('count'))
          .whereRef('installationId', '=', 'appInstallation.id')
          .as('assetCount'),
      ]
    })
    .where('ownerId', '=', ownerId)
    .where('id', '=', installationId)
    .executeTakeFirst()
  if (!counts) throw notInstalled()
  const { entityCount, trashedEntityCount, assetCount } = counts
  return {
    entityCount: entityCount ?? 0,
    assetCount: assetCount ?? 0,
    trashedEntityCount: trashedEntityCount ?? 0,
    totalBytes: await usedBytes(database, installationId),
  }
}
