import { randomUUID } from 'node:crypto'
import { isDeepStrictEqual } from 'node:util'
import { sql } from 'kysely'
import type { z } from 'zod'
import type { appDataInputs } from '../../../src/contracts/apps/appDataInputs.ts'
import type { SecretSharePayload } from '../../../src/contracts/publishing/secretShare.ts'
import type { Database } from '../../database/openDatabase.ts'
import { createSecretShare, revokeSecretShare } from '../../publishing/secrets/secretShares.ts'
import type { RunningApp } from '../hostSessions.ts'
import { DataRefusal, versionConflict } from './DataRefusal.ts'
import { isoOf } from './entities.ts'
import { refuseOverflow } from './storageLimit.ts'

const keptSecrets = (database: Database, { installationId }: RunningApp) =>
  database.selectFrom('appSecret').where('installationId', '=', installationId).where('trashedAt', 'is', null)

interface StoredSecret {
  id: string
  version: number
  createdAt: number
  updatedAt: number
  payloadJson: string | null
}

const opened = sql<string | null>`unseal(sealedPayload)`.as('payloadJson')

/** What a list shows. The secret itself is left out. */
function toSummary({ id, version, createdAt, updatedAt, payloadJson }: StoredSecret) {
  const { title, username, url }: Partial<SecretSharePayload> = JSON.parse(payloadJson ?? '{}')
  return { id, title, username, url, version, createdAt: isoOf(createdAt), updatedAt: isoOf(updatedAt) }
}

export async function listSecrets(database: Database, app: RunningApp) {
  const rows = await keptSecrets(database, app)
    .select(['id', 'version', 'createdAt', 'updatedAt', opened])
    .orderBy('updatedAt', 'desc')
    .execute()
  return { items: rows.map(toSummary) }
}

export async function revealSecret(database: Database, app: RunningApp, id: string) {
  const row = await keptSecrets(database, app)
    .select(['id', 'version', 'createdAt', 'updatedAt', opened])
    .where('id', '=', id)
    .executeTakeFirst()
  if (!row?.payloadJson) throw new DataRefusal(404, 'SECRET_NOT_FOUND')
  const payload: SecretSharePayload = JSON.parse(row.payloadJson)
  return { ...toSummary(row), payload }
}

const sealed = (payload: SecretSharePayload) => sql<string>`seal(${JSON.stringify(payload)})`

export async function createSecret(
  database: Database,
  app: RunningApp,
  { id = randomUUID(), payload }: z.output<typeof appDataInputs.createSecret>,
) {
  const { installationId } = app
  await refuseOverflow(database, installationId, JSON.stringify(payload).length)
  const now = Date.now()
  const times = { createdAt: now, updatedAt: now, trashedAt: null }
  await database
    .insertInto('appSecret')
    .values({ id, installationId, version: 1, ...times, sealedPayload: sealed(payload) })
    // Sent again, as its answer was lost.
    .onConflict((conflict) => conflict.doNothing())
    .execute()
  const { payload: _, ...summary } = await revealSecret(database, app, id)
  return summary
}

async function changeSecret(
  database: Database,
  app: RunningApp,
  id: string,
  baseVersion: number,
  changes: { payload: SecretSharePayload } | { trashedAt: number },
) {
  await revealSecret(database, app, id)
  const { numUpdatedRows } = await database
    .updateTable('appSecret')
    .set('payload' in changes ? { sealedPayload: sealed(changes.payload) } : changes)
    .set({ version: baseVersion + 1, updatedAt: Date.now() })
    .where('installationId', '=', app.installationId)
    .where('id', '=', id)
    .where('version', '=', baseVersion)
    .executeTakeFirst()
  if (numUpdatedRows === 0n) throw versionConflict()
}

export async function updateSecret(
  database: Database,
  app: RunningApp,
  id: string,
  { payload, baseVersion }: z.output<typeof appDataInputs.updateSecret>,
) {
  const { payload: kept, ...current } = await revealSecret(database, app, id)
  // Sent again, as its answer was lost.
  if (current.version === baseVersion + 1 && isDeepStrictEqual(kept, payload)) return current
  const added = JSON.stringify(payload).length - JSON.stringify(kept).length
  await refuseOverflow(database, app.installationId, added)
  await changeSecret(database, app, id, baseVersion, { payload })
  const { payload: _, ...summary } = await revealSecret(database, app, id)
  return summary
}

/** Ends the links to the secret too: nobody could list or revoke them any more. */
export const trashSecret = (database: Database, app: RunningApp, id: string, baseVersion: number) =>
  database.transaction().execute(async (transaction) => {
    await changeSecret(transaction, app, id, baseVersion, { trashedAt: Date.now() })
    await transaction.deleteFrom('secretShare').where('appSecretId', '=', id).execute()
    return {}
  })

export async function listSecretShares(database: Database, app: RunningApp, id: string) {
  await revealSecret(database, app, id)
  const rows = await database
    .selectFrom('secretShare')
    .select(['id', 'expiresAt', 'viewsLeft'])
    .where('appSecretId', '=', id)
    .where('expiresAt', '>', Date.now())
    .where('viewsLeft', '>', 0)
    .orderBy('expiresAt')
    .execute()
  return { items: rows.map(({ expiresAt, ...share }) => ({ ...share, expiresAt: isoOf(expiresAt) })) }
}

/** Seconds. */
const aDay = 86_400

/** Returns the link's address, which can't be read again. */
export async function shareSecret(
  database: Database,
  app: RunningApp,
  id: string,
  {
    expiresInSeconds = aDay,
    maxViews = 1,
    siteOrigin,
  }: z.output<typeof appDataInputs.shareSecret> & { siteOrigin: string },
) {
  const { payload } = await revealSecret(database, app, id)
  const options = { payload, expiresInSeconds, maxViews, appSecretId: id }
  const share = await createSecretShare(database, app.ownerId, options)
  const url = `${siteOrigin}/share/secret#${share.token}`
  return { id: share.id, url, expiresAt: share.expiresAt.toISOString(), viewsLeft: maxViews }
}

export async function revokeShare(database: Database, app: RunningApp, shareId: string) {
  const share = await database
    .selectFrom('secretShare')
    .innerJoin('appSecret', 'appSecret.id', 'appSecretId')
    .select('secretShare.id')
    .where('secretShare.id', '=', shareId)
    .where('installationId', '=', app.installationId)
    .executeTakeFirst()
  if (!share) throw new DataRefusal(404, 'SHARE_NOT_FOUND')
  await revokeSecretShare(database, app.ownerId, shareId)
  return {}
}
