import { sql } from 'kysely'
import type { Database } from '../database/openDatabase.ts'
import { readStored } from '../database/readStored.ts'

/** Where files are kept. */
export const storageKeys = [
  'objectStorage',
  'localCustomPath',
  's3AccessKeyId',
  's3AccessKeySecret',
  's3Endpoint',
  's3Region',
  's3Bucket',
  's3CustomPath',
] as const

/** Settings for the whole installation. */
const workspaceKeys = [
  'isAllowRegister',
  'customTitle',
  'customBackgroundUrl',
  'signinFooterEnabled',
  'signinFooterText',
  'oauth2Providers',
  'isUseHttpProxy',
  'httpProxyHost',
  'httpProxyPort',
  'httpProxyUsername',
  'httpProxyPassword',
  'autoArchivedDays',
  ...storageKeys,
  'spotifyConsumerKey',
  'spotifyConsumerSecret',
] as const

export type WorkspaceKey = (typeof workspaceKeys)[number]

export const isWorkspaceKey = (key: string): key is WorkspaceKey =>
  workspaceKeys.some((known) => known === key)

/** Unvalidated values from the settings forms. */
export type WorkspaceSettings = Partial<Record<WorkspaceKey, unknown>>

export async function readWorkspaceSettings(
  database: Database,
  keys: readonly WorkspaceKey[] = workspaceKeys,
): Promise<WorkspaceSettings> {
  return readSealed(database, keys)
}

/** Skips values that were encrypted with the key of another data folder. */
export async function readSealed(
  database: Database,
  keys: readonly string[],
): Promise<Record<string, unknown>> {
  const rows = await database
    .selectFrom('workspaceSetting')
    .select(['key', sql<string | null>`unseal(sealedJson)`.as('json')])
    .where('key', 'in', keys)
    .execute()
  return Object.fromEntries(rows.flatMap(({ key, json }) => (json === null ? [] : [[key, readStored(json)]])))
}

export async function writeSealed(database: Database, key: string, value: unknown) {
  const sealedJson = sql<string>`seal(${JSON.stringify(value ?? null)})`
  await database
    .insertInto('workspaceSetting')
    .values({ key, sealedJson })
    .onConflict((conflict) => conflict.column('key').doUpdateSet({ sealedJson }))
    .execute()
}
