import type { AppManifest } from '../../../src/contracts/apps/manifest/manifestFields.ts'
import type { Database } from '../../database/openDatabase.ts'

/**
 * An App belongs to the repository of its first release. Anybody else's "update" would get what its users keep in it. Returns
 * the fault, if there is one.
 */
export async function findForeignOwner(
  database: Database,
  { appId, source }: Pick<AppManifest, 'appId' | 'source'>,
): Promise<string | undefined> {
  const first = await database
    .selectFrom('appRelease')
    .select('manifestJson')
    .where('appId', '=', appId)
    .orderBy('createdAt')
    .executeTakeFirst()
  if (!first) return undefined
  const { source: owner }: AppManifest = JSON.parse(first.manifestJson)
  if (owner.repository === source.repository) return undefined
  return `${appId} belongs to ${owner.repository}, and this release comes from ${source.repository}`
}
