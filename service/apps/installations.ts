import { randomUUID } from 'node:crypto'
import { TRPCError } from '@trpc/server'
import type { OperandValueExpressionOrList } from 'kysely'
import type { AppManifest } from '../../src/contracts/apps/manifest/manifestFields.ts'
import type { InstallationSummary, TargetConsent } from '../../src/contracts/apps/marketplace/installation.ts'
import { listed } from '../database/listed.ts'
import type { Database } from '../database/openDatabase.ts'
import type { Tables } from '../database/tables.ts'
import { checkConsents, describePermissions, grantedOn } from './grants.ts'

export async function readManifest(database: Database, releaseId: string): Promise<AppManifest> {
  const release = await database
    .selectFrom('appRelease')
    .select('manifestJson')
    .where('id', '=', releaseId)
    .executeTakeFirst()
  if (!release) throw new TRPCError({ code: 'NOT_FOUND', message: 'This release does not exist.' })
  return JSON.parse(release.manifestJson)
}

export const notInstalled = () => new TRPCError({ code: 'NOT_FOUND', message: 'This App is not installed.' })

const conflict = (message: string) => new TRPCError({ code: 'CONFLICT', message })

/** A user's installation, unless only its data is left. */
export async function findInstalled(database: Database, ownerId: string, id: string) {
  const installation = await database
    .selectFrom('appInstallation')
    .selectAll()
    .where('ownerId', '=', ownerId)
    .where('id', '=', id)
    .where('state', '!=', 'UNINSTALLED')
    .executeTakeFirst()
  if (!installation) throw notInstalled()
  return installation
}

type Changes = Partial<Omit<Tables['appInstallation'], 'id' | 'ownerId' | 'appId'>>

/**
 * Ends the App's sessions too, which were opened for what it was before, and the links to its secrets if it may no longer
 * make any.
 */
export const changeInstallation = (database: Database, id: string, changes: Changes, mayShare = true) =>
  database.transaction().execute((transaction) => writeInstallation(transaction, id, changes, mayShare))

async function writeInstallation(transaction: Database, id: string, changes: Changes, mayShare = true) {
  await transaction.updateTable('appInstallation').set(changes).where('id', '=', id).execute()
  await transaction.deleteFrom('appSession').where('installationId', '=', id).execute()
  if (!mayShare) await endSecretShares(transaction, [id])
}

type Installations = OperandValueExpressionOrList<Tables, 'appSecret', 'installationId'>

/** Ends the links to the secrets of Apps. Only the App could list them. */
export const endSecretShares = (database: Database, installations: Installations) =>
  database
    .deleteFrom('secretShare')
    .where('appSecretId', 'in', (eb) =>
      eb.selectFrom('appSecret').select('id').where('installationId', 'in', installations),
    )
    .execute()

/** Changes what an App may do. */
export async function changeGrants(
  database: Database,
  id: string,
  manifest: AppManifest,
  consents: readonly TargetConsent[],
  changes: Changes = {},
) {
  const mayShare = consents.some(({ target }) =>
    grantedOn(manifest, consents, target).capabilities.has('secrets:share'),
  )
  await changeInstallation(database, id, { ...changes, consentsJson: JSON.stringify(consents) }, mayShare)
}

interface Choice {
  releaseId: string
  targetConsents: readonly TargetConsent[]
}

/**
 * Installs a release with exactly these grants, and with the data that an earlier installation has left. If it is
 * installed already, only its grants change.
 */
export async function installApp(database: Database, ownerId: string, { releaseId, targetConsents }: Choice) {
  const manifest = await readManifest(database, releaseId)
  const { appId } = manifest
  checkConsents(manifest, targetConsents)
  const chosen = { releaseId, state: 'ENABLED' as const, consentsJson: JSON.stringify(targetConsents) }
  const id = randomUUID()
  // Two presses at once must not fail.
  await database
    .insertInto('appInstallation')
    .values({ id, ownerId, appId, ...chosen, createdAt: Date.now() })
    .onConflict((conflict) => conflict.doNothing())
    .execute()
  const installation = await database
    .selectFrom('appInstallation')
    .select(['id', 'state', 'releaseId'])
    .where('ownerId', '=', ownerId)
    .where('appId', '=', appId)
    .executeTakeFirstOrThrow()
  if (installation.state === 'UNINSTALLED') await changeInstallation(database, installation.id, chosen)
  else if (installation.releaseId === releaseId) {
    await changeGrants(database, installation.id, manifest, targetConsents)
  } else throw conflict('Another version of this App is installed. Update it instead.')
  return { installationId: installation.id }
}

export const setAppEnabled = (database: Database, ownerId: string, id: string, isEnabled: boolean) =>
  // It may be withdrawn at this moment, and would run again.
  database.transaction().execute(async (transaction) => {
    const { state } = await findInstalled(transaction, ownerId, id)
    if (state === 'REVOKED') {
      throw conflict('This App has been withdrawn from the marketplace. You can still take your data out.')
    }
    await writeInstallation(transaction, id, { state: isEnabled ? 'ENABLED' : 'DISABLED' })
  })

export async function summarizeInstallations(
  database: Database,
  ownerId: string,
  appIds: readonly string[],
): Promise<InstallationSummary[]> {
  const rows = await database
    .selectFrom(listed(appIds))
    .innerJoin('appInstallation', 'appInstallation.appId', 'listed.value')
    .innerJoin('appRelease', 'appRelease.id', 'appInstallation.releaseId')
    .leftJoin('appListing', 'appListing.appId', 'appInstallation.appId')
    .select([
      'appInstallation.id',
      'appInstallation.appId',
      'appInstallation.releaseId',
      'appListing.releaseId as listedReleaseId',
      'pendingReleaseId',
      'state',
      'version',
      'manifestJson',
      'consentsJson',
    ])
    .where('ownerId', '=', ownerId)
    .execute()
  return rows.map(
    ({
      id,
      appId,
      releaseId,
      listedReleaseId,
      pendingReleaseId,
      state,
      version,
      manifestJson,
      consentsJson,
    }) => ({
      appId,
      installationId: id,
      // Clients offer the update, but don't let people switch on what was withdrawn.
      state: state === 'REVOKED' && listedReleaseId ? 'FUSED' : state,
      activeReleaseId: releaseId,
      pendingReleaseId: pendingReleaseId ?? '',
      activeVersion: version,
      permissions: describePermissions(JSON.parse(manifestJson), JSON.parse(consentsJson)),
    }),
  )
}
