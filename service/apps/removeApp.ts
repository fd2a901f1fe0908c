import { TRPCError } from '@trpc/server'
import { sql } from 'kysely'
import type { UninstallMode } from '../../src/contracts/apps/marketplace/installation.ts'
import type { Database } from '../database/openDatabase.ts'
import { exportAppData } from './exportAppData.ts'
import { changeInstallation, notInstalled } from './installations.ts'

/** Milliseconds. */
const aDay = 86_400_000

interface Removal {
  installationId: string
  mode: UninstallMode
}

const findInstallation = (database: Database, ownerId: string, id: string) =>
  database
    .selectFrom('appInstallation')
    .select('state')
    .where('ownerId', '=', ownerId)
    .where('id', '=', id)
    .executeTakeFirst()

/** Records, files, secrets and sessions go with it. */
const deleteInstallation = (database: Database, id: string) =>
  database.deleteFrom('appInstallation').where('id', '=', id).execute()

/** Removes an App. Its data stays, goes, or comes along with the answer. */
export async function uninstallApp(
  database: Database,
  ownerId: string,
  { installationId, mode }: Removal,
): Promise<{ export?: unknown }> {
  const installation = await findInstallation(database, ownerId, installationId)
  if (mode === 'export-delete') return { export: await takeOut(database, ownerId, installationId) }
  // Whoever asks again has not received the first answer.
  if (!installation || (mode === 'retain' && installation.state === 'UNINSTALLED')) return {}
  if (mode === 'delete') await deleteInstallation(database, installationId)
  else {
    await changeInstallation(database, installationId, {
      state: 'UNINSTALLED',
      pendingReleaseId: null,
      revokedFrom: null,
    })
  }
  return {}
}

/** Deletes an App's data and returns it. A lost answer would be lost data, so the same question is answered for a day. */
async function takeOut(database: Database, ownerId: string, installationId: string): Promise<unknown> {
  const content = await database.transaction().execute(async (transaction) => {
    if (!(await findInstallation(transaction, ownerId, installationId))) return undefined
    const taken = JSON.stringify(await exportAppData(transaction, installationId))
    await transaction
      .insertInto('appExport')
      .values({
        installationId,
        ownerId,
        expiresAt: Date.now() + aDay,
        sealedContent: sql<string>`seal(${taken})`,
      })
      .execute()
    await deleteInstallation(transaction, installationId)
    return taken
  })
  if (content !== undefined) return JSON.parse(content)
  const kept = await database
    .selectFrom('appExport')
    .select(sql<string | null>`unseal(sealedContent)`.as('content'))
    .where('installationId', '=', installationId)
    .where('ownerId', '=', ownerId)
    .where('expiresAt', '>', Date.now())
    .executeTakeFirst()
  if (!kept?.content) throw notInstalled()
  return JSON.parse(kept.content)
}

export const deleteOldExports = (database: Database) =>
  database.deleteFrom('appExport').where('expiresAt', '<=', Date.now()).execute()

/** Deletes what an uninstalled App has left. */
export async function purgeAppData(database: Database, ownerId: string, installationId: string) {
  const installation = await findInstallation(database, ownerId, installationId)
  if (!installation) return
  if (installation.state !== 'UNINSTALLED') {
    throw new TRPCError({ code: 'CONFLICT', message: 'Uninstall this App first: it still uses its data.' })
  }
  await deleteInstallation(database, installationId)
}
