import type { Accounts } from '../accounts/Accounts.ts'
import type { Database } from '../database/openDatabase.ts'
import { checkArchivedDays, postponeArchiving } from './archiveTask.ts'
import { saveDiscovered } from './endpoints.ts'
import { applyProxy, isProxyKey } from './httpProxy.ts'
import { checkNewProviders } from './signInProviders.ts'
import { type WorkspaceKey, writeSealed } from './workspaceSettings.ts'

interface Installation {
  database: Database
  accounts: Accounts
}

/** Stores a setting for the whole installation and applies it at once. */
export async function changeWorkspaceSetting(
  { database, accounts }: Installation,
  key: WorkspaceKey,
  value: unknown,
) {
  if (key === 'autoArchivedDays') checkArchivedDays(value)
  const discovered = key === 'oauth2Providers' && (await checkNewProviders(database, value))
  await database.transaction().execute(async (transaction) => {
    if (discovered) await saveDiscovered(transaction, discovered)
    await writeSealed(transaction, key, value)
    if (key === 'autoArchivedDays') await postponeArchiving(transaction)
  })
  if (key === 'oauth2Providers') await accounts.applyProviders()
  if (isProxyKey(key)) await applyProxy(database)
}
