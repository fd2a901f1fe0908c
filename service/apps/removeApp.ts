import { text } from 'node:stream/consumers'
import { TRPCError } from '@trpc/server'
import type { UninstallMode } from '../../src/contracts/apps/marketplace/installation.ts'
import type { Database } from '../database/openDatabase.ts'
import { changeInstallation, notInstalled, setAppEnabled } from './installations.ts'
import { findExport, keepExport, readExport } from './keptExports.ts'

/** Bytes of an export that comes with the answer. */
const longestAnswer = 10_000_000

interface Removal {
  installationId: string
  mode: UninstallMode
}

const findInstallation = (database: Database, ownerId: string, id: string) =>
  database
    .selectFrom('appInstallation')
    .select(['appId', 'state'])
    .where('ownerId', '=', ownerId)
    .where('id', '=', id)
    .executeTakeFirst()

/** Records, files, secrets and sessions go with it. */
const deleteInstallation = (database: Database, id: string) =>
  database.deleteFrom('appInstallation').where('id', '=', id).execute()

interface TakenData {
  export?: unknown
  /** The path of a long export, which can be downloaded for a day. */
  exportFile?: string
}

/** Removes an App. Its data stays, goes, or comes along with the answer. */
export async function uninstallApp(
  database: Database,
  ownerId: string,
  { installationId, mode }: Removal,
): Promise<TakenData> {
  const installation = await findInstallation(database, ownerId, installationId)
  if (mode === 'export-delete') return takeOut(database, ownerId, installationId)
  // The client asks again if it has not received the first answer.
  if (!installation || (mode === 'retain' && installation.state === 'UNINSTALLED')) return {}
  if (mode === 'delete') await deleteInstallation(database, installationId)
  else {
    const uninstalled = { state: 'UNINSTALLED' as const, pendingReleaseId: null, revokedFrom: null }
    await changeInstallation(database, installationId, uninstalled, false)
  }
  return {}
}

/** The last export of each installation that is being written. */
const leaving = new Map<string, Promise<void>>()

/** Deletes an App's data and returns it. A lost answer would be lost data, so the same question is answered for a day. */
async function takeOut(database: Database, ownerId: string, installationId: string): Promise<TakenData> {
  const leave = () => writeDown(database, ownerId, installationId)
  // The client asks again if it has not received the first answer, which may still be written.
  const written = (leaving.get(installationId) ?? Promise.resolve()).then(leave, leave)
  leaving.set(installationId, written)
  try {
    await written
  } finally {
    if (leaving.get(installationId) === written) leaving.delete(installationId)
  }
  const kept = await findExport(database, ownerId, installationId)
  if (!kept) throw notInstalled()
  if (kept.size > longestAnswer) return { exportFile: `/api/app-runtime/${installationId}/export` }
  return { export: JSON.parse(await text(readExport(database, installationId))) }
}

/** Turns an installation into its export. */
async function writeDown(database: Database, ownerId: string, installationId: string) {
  const installation = await findInstallation(database, ownerId, installationId)
  if (!installation) return
  const { appId, state } = installation
  // What it would write from now on would be lost. If the service ends now, people find it switched off, with its data.
  if (state === 'ENABLED') await setAppEnabled(database, ownerId, installationId, false)
  try {
    await keepExport(database, { installationId, ownerId, appId })
  } catch (error) {
    // Refused if it was withdrawn meanwhile.
    if (state === 'ENABLED') await setAppEnabled(database, ownerId, installationId, true).catch(() => {})
    throw error
  }
  await database.transaction().execute(async (transaction) => {
    const left = await findInstallation(transaction, ownerId, installationId)
    // What it has written since is not in the export.
    if (left?.state === 'ENABLED') {
      throw new TRPCError({ code: 'CONFLICT', message: 'This App was switched on again meanwhile.' })
    }
    await deleteInstallation(transaction, installationId)
  })
}

/** Deletes what an uninstalled App has left. */
export async function purgeAppData(database: Database, ownerId: string, installationId: string) {
  const installation = await findInstallation(database, ownerId, installationId)
  if (!installation) return
  if (installation.state !== 'UNINSTALLED') {
    throw new TRPCError({ code: 'CONFLICT', message: 'Uninstall this App first: it still uses its data.' })
  }
  await deleteInstallation(database, installationId)
}
