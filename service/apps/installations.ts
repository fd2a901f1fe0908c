import { randomUUID } from 'node:crypto'
import { TRPCError } from '@trpc/server'
import type { AppManifest } from '../../src/contracts/apps/manifest/manifestFields.ts'
import type { Database } from '../database/openDatabase.ts'
import { checkConsents, type TargetConsent } from './grants.ts'

async function readManifest(database: Database, releaseId: string): Promise<AppManifest> {
  const release = await database
    .selectFrom('appRelease')
    .select('manifestJson')
    .where('id', '=', releaseId)
    .executeTakeFirst()
  if (!release) throw new TRPCError({ code: 'NOT_FOUND', message: 'This release does not exist.' })
  return JSON.parse(release.manifestJson)
}

interface Choice {
  releaseId: string
  targetConsents: readonly TargetConsent[]
}

/** Installs an App, with the data that an earlier installation has left. */
export async function installApp(database: Database, ownerId: string, { releaseId, targetConsents }: Choice) {
  const manifest = await readManifest(database, releaseId)
  checkConsents(manifest, targetConsents)
  const chosen = { releaseId, state: 'ENABLED' as const, consentsJson: JSON.stringify(targetConsents) }
  const installation = await database
    .insertInto('appInstallation')
    .values({ id: randomUUID(), ownerId, appId: manifest.appId, ...chosen, createdAt: Date.now() })
    .onConflict((conflict) =>
      conflict
        .columns(['ownerId', 'appId'])
        .doUpdateSet(chosen)
        .where('appInstallation.state', '=', 'UNINSTALLED'),
    )
    .returning('id')
    .executeTakeFirst()
  if (!installation) throw new TRPCError({ code: 'CONFLICT', message: 'This App is already installed.' })
  return { installationId: installation.id }
}

type Changes = { releaseId: string; consentsJson: string } | { state: 'ENABLED' | 'DISABLED' | 'UNINSTALLED' }

/** Ends the App's sessions too, which were opened for what it was before. */
async function changeInstallation(database: Database, ownerId: string, id: string, changes: Changes) {
  await database.transaction().execute(async (transaction) => {
    const { numUpdatedRows } = await transaction
      .updateTable('appInstallation')
      .set(changes)
      .where('ownerId', '=', ownerId)
      .where('id', '=', id)
      .where('state', '!=', 'UNINSTALLED')
      .executeTakeFirst()
    if (numUpdatedRows === 0n) throw notInstalled()
    await transaction.deleteFrom('appSession').where('installationId', '=', id).execute()
  })
}

export const notInstalled = () => new TRPCError({ code: 'NOT_FOUND', message: 'This App is not installed.' })

export const setAppEnabled = (database: Database, ownerId: string, id: string, isEnabled: boolean) =>
  changeInstallation(database, ownerId, id, { state: isEnabled ? 'ENABLED' : 'DISABLED' })

/** Changes what an App may do, or moves it to another release, which may ask for something else. */
export async function changeGrants(
  database: Database,
  ownerId: string,
  id: string,
  { releaseId, targetConsents }: Choice,
) {
  const manifest = await readManifest(database, releaseId)
  const installation = await database
    .selectFrom('appInstallation')
    .select('appId')
    .where('ownerId', '=', ownerId)
    .where('id', '=', id)
    .executeTakeFirst()
  if (installation?.appId !== manifest.appId) throw notInstalled()
  checkConsents(manifest, targetConsents)
  const consentsJson = JSON.stringify(targetConsents)
  await changeInstallation(database, ownerId, id, { releaseId, consentsJson })
}

/** Keeps the App's data for a later installation. */
export const uninstallApp = (database: Database, ownerId: string, id: string) =>
  changeInstallation(database, ownerId, id, { state: 'UNINSTALLED' })
