import { TRPCError } from '@trpc/server'
import type { AppManifest } from '../../src/contracts/apps/manifest/manifestFields.ts'
import type {
  PendingUpdate,
  StageUpgradeResult,
  TargetConsent,
} from '../../src/contracts/apps/marketplace/installation.ts'
import type { Database } from '../database/openDatabase.ts'
import type { Tables } from '../database/tables.ts'
import { isCompatible } from './contributions.ts'
import { carryConsents, checkConsents, needsConsent } from './grants.ts'
import { changeGrants, findInstalled, readManifest } from './installations.ts'
import { requireListed } from './marketplace/listings.ts'

/** Whether a release runs wherever its user has the App. Updated to any other, it would be gone. */
const runsOn = (manifest: AppManifest, consents: readonly TargetConsent[]) =>
  consents.every(({ target }) => manifest.targets[target] && isCompatible(manifest, target))

/** The updates that a user's Apps can get, without those that wait for their consent. */
export async function pendingUpdates(database: Database, ownerId: string): Promise<PendingUpdate[]> {
  const listed = await database
    .selectFrom('appInstallation')
    .innerJoin('appListing', 'appListing.appId', 'appInstallation.appId')
    .innerJoin('appRelease', 'appRelease.id', 'appListing.releaseId')
    .select([
      'appInstallation.id as installationId',
      'appRelease.id as releaseId',
      'consentsJson',
      'manifestJson',
    ])
    .where('ownerId', '=', ownerId)
    .where('state', 'in', ['ENABLED', 'DISABLED'])
    .whereRef('appRelease.id', '!=', 'appInstallation.releaseId')
    .where((eb) =>
      eb.or([eb('pendingReleaseId', 'is', null), eb('pendingReleaseId', '!=', eb.ref('appRelease.id'))]),
    )
    .orderBy('appInstallation.createdAt')
    .execute()
  return listed
    .filter(({ manifestJson, consentsJson }) => runsOn(JSON.parse(manifestJson), JSON.parse(consentsJson)))
    .map(({ installationId, releaseId }) => ({ installationId, releaseId }))
}

type Installation = Pick<Tables['appInstallation'], 'releaseId' | 'state' | 'revokedFrom'>

const runs = (installation: Installation, releaseId: string) =>
  installation.releaseId === releaseId && installation.state !== 'REVOKED'

/** An App whose old release was withdrawn is switched on again if it was on before. */
const moveTo = (releaseId: string, { state, revokedFrom }: Installation) => ({
  releaseId,
  pendingReleaseId: null,
  ...(state === 'REVOKED' && { state: revokedFrom ?? ('DISABLED' as const), revokedFrom: null }),
})

/** Updates an App, or has the update wait if it asks for more. Until then the old release runs on with its grants. */
export async function stageUpgrade(
  database: Database,
  ownerId: string,
  { installationId, releaseId }: PendingUpdate,
): Promise<StageUpgradeResult> {
  const installation = await findInstalled(database, ownerId, installationId)
  if (runs(installation, releaseId)) return { requiresConfirmation: false }
  const next = await readManifest(database, releaseId)
  if (next.appId !== installation.appId) throw anotherVersion()
  await requireListed(database, releaseId)
  const current = await readManifest(database, installation.releaseId)
  const consents: TargetConsent[] = JSON.parse(installation.consentsJson)
  if (!runsOn(next, consents)) throw doesNotRun()
  if (needsConsent(current, next, consents)) {
    await database
      .updateTable('appInstallation')
      .set({ pendingReleaseId: releaseId })
      .where('id', '=', installationId)
      .execute()
    return { requiresConfirmation: true }
  }
  const moved = moveTo(releaseId, installation)
  await changeGrants(database, installationId, next, carryConsents(current, next, consents), moved)
  return { requiresConfirmation: false }
}

const anotherVersion = () =>
  new TRPCError({
    code: 'CONFLICT',
    message: 'Another version of this App has come out meanwhile. Please look at what it asks for.',
  })

const doesNotRun = () =>
  new TRPCError({ code: 'CONFLICT', message: 'The new version of this App does not run here.' })

interface Confirmation {
  installationId: string
  targetConsents: readonly TargetConsent[]
  releaseId?: string
}

/** Makes a release the active one, with what the user has granted to it. They name the one that they have read about. */
export async function confirmUpgrade(
  database: Database,
  ownerId: string,
  { installationId, targetConsents, releaseId }: Confirmation,
) {
  const installation = await findInstalled(database, ownerId, installationId)
  const chosen = releaseId ?? installation.pendingReleaseId
  if (!chosen) throw new TRPCError({ code: 'CONFLICT', message: 'No update is waiting for this App.' })
  const manifest = await readManifest(database, chosen)
  if (manifest.appId !== installation.appId) throw anotherVersion()
  // The client asks again if it has not received the first answer.
  const isRepeated = !installation.pendingReleaseId && runs(installation, chosen)
  if (!isRepeated) await requireListed(database, chosen)
  checkConsents(manifest, targetConsents)
  if (!runsOn(manifest, targetConsents)) throw doesNotRun()
  const moved = moveTo(chosen, installation)
  await changeGrants(database, installationId, manifest, targetConsents, moved)
}
