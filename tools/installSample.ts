import { buildSample } from '../samples/build/buildSample.ts'
import { installApp } from '../service/apps/installations.ts'
import { publishRelease } from '../service/apps/releases/publishRelease.ts'
import type { Database } from '../service/database/openDatabase.ts'
import { appManifestSchema } from '../src/contracts/apps/manifest/appManifest.ts'

/** Publishes one of our own Apps, unless this version is, and installs it with all that it asks for. */
export async function installSample(database: Database, ownerId: string, name: string) {
  const built = await buildSample(name)
  const { appId, version, permissions, targets, network } = appManifestSchema.parse(built.manifest)
  const published = await database
    .selectFrom('appRelease')
    .select('id')
    .where('appId', '=', appId)
    .where('version', '=', version)
    .executeTakeFirst()
  const releaseId = published?.id ?? (await publishRelease(database, built)).releaseId
  const optionalCapabilities = [...permissions.optional, ...(targets.web?.optionalPermissions ?? [])]
  const consent = { target: 'web' as const, optionalCapabilities, networkDomains: network.domains }
  return installApp(database, ownerId, { releaseId, targetConsents: [consent] })
}
