import type { z } from 'zod'
import type { appInstallationInputs } from '../../src/contracts/apps/appContributionInputs.ts'
import type { Database } from '../database/openDatabase.ts'

/** For the administrator. The App goes on: another try may succeed. */
export async function logRuntimeFailure(
  database: Database,
  ownerId: string,
  { installationId, reason }: z.output<typeof appInstallationInputs.reportRuntimeFailure>,
) {
  const release = await database
    .selectFrom('appInstallation')
    .innerJoin('appRelease', 'appRelease.id', 'releaseId')
    .select(['appRelease.appId', 'version'])
    .where('ownerId', '=', ownerId)
    .where('appInstallation.id', '=', installationId)
    .executeTakeFirst()
  if (release) console.warn(`The App ${release.appId} ${release.version} has failed: ${reason}`)
}
