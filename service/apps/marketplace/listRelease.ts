import { TRPCError } from '@trpc/server'
import type { Database } from '../../database/openDatabase.ts'
import { endSecretShares } from '../installations.ts'
import { storeRelease } from '../releases/publishRelease.ts'
import type { Review } from './reviewRelease.ts'

/** Offers a reviewed release to everybody. */
export async function listRelease(database: Database, { release, stored }: Review) {
  const { releaseId } = stored ?? (await storeRelease(database, release))
  const { appId } = release.manifest
  await database.transaction().execute(async (transaction) => {
    await transaction
      .insertInto('appListing')
      .values({ appId, releaseId, listedAt: Date.now() })
      .onConflict((conflict) => conflict.column('appId').doUpdateSet({ releaseId }))
      .execute()
    // Those who have another release get this one first: what was withdrawn must not start again.
    await transaction
      .updateTable('appInstallation')
      .set((eb) => ({ state: eb.fn.coalesce('revokedFrom', eb.val('DISABLED' as const)), revokedFrom: null }))
      .where('appId', '=', appId)
      .where('state', '=', 'REVOKED')
      .where('releaseId', '=', releaseId)
      .execute()
  })
  return { releaseId }
}

/** Takes an App back. It ends wherever it runs, and its users keep their data. */
export async function withdrawApp(database: Database, appId: string) {
  await database.transaction().execute(async (transaction) => {
    const { numUpdatedRows } = await transaction
      .updateTable('appListing')
      .set({ releaseId: null })
      .where('appId', '=', appId)
      .where('releaseId', 'is not', null)
      .executeTakeFirst()
    if (numUpdatedRows === 0n) {
      throw new TRPCError({ code: 'NOT_FOUND', message: `The marketplace does not list ${appId}` })
    }
    const installed = transaction.selectFrom('appInstallation').select('id').where('appId', '=', appId)
    await transaction.deleteFrom('appSession').where('installationId', 'in', installed).execute()
    await endSecretShares(transaction, installed)
    for (const state of ['ENABLED', 'DISABLED'] as const) {
      await transaction
        .updateTable('appInstallation')
        .set({ state: 'REVOKED', revokedFrom: state, pendingReleaseId: null })
        .where('appId', '=', appId)
        .where('state', '=', state)
        .execute()
    }
  })
}
