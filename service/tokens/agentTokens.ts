import { createHash, randomBytes, randomUUID } from 'node:crypto'
import type { IncomingMessage } from 'node:http'
import { TRPCError } from '@trpc/server'
import { type AccessToken, harnessTokenName, type TokenScope } from '../../src/contracts/tokens/agentToken.ts'
import { withDiskReserve } from '../database/diskReserve.ts'
import type { Database } from '../database/openDatabase.ts'
import type { Tables } from '../database/tables.ts'
import { isSignedIn } from './isSignedIn.ts'

/** Distinguishes access tokens from other bearer tokens. */
const prefix = 'quenzo_'

/** Secrets are random and long, so a fast hash is safe. */
const hash = (secret: string) => createHash('sha256').update(secret).digest('base64url')

const isoOrNull = (time: number | null) => (time === null ? null : new Date(time).toISOString())

const toAccessToken = (row: Tables['agentToken']): AccessToken => ({
  id: row.id,
  name: row.name,
  scopes: JSON.parse(row.scopesJson),
  expiresAt: isoOrNull(row.expiresAt),
  lastUsedAt: isoOrNull(row.lastUsedAt),
})

interface TokenSettings {
  name: string
  scopes: readonly TokenScope[]
  expiresAt?: string | null
}

const columnsOf = ({ name, scopes, expiresAt }: TokenSettings) => ({
  name,
  scopesJson: JSON.stringify(scopes),
  expiresAt: expiresAt ? Date.parse(expiresAt) : null,
})

/** Ties the tokens of agents to another session. */
export const moveTokens = (database: Database, from: string, to: string) =>
  database.updateTable('agentToken').set({ signInId: to }).where('signInId', '=', from).execute()

/** Returns the token with its secret, which can't be read again. Agents write no notes after their user has signed out. */
export async function createToken(
  database: Database,
  ownerId: string,
  settings: TokenSettings,
  signInId: string | null = null,
) {
  const token = prefix + randomBytes(32).toString('base64url')
  const createdAt = Date.now()
  const isOfAgent = settings.name === harnessTokenName
  const row = {
    id: randomUUID(),
    ownerId,
    tokenHash: hash(token),
    ...columnsOf(settings),
    // A computer whose clock is an hour slow would ask for a token that has ended.
    ...(isOfAgent && { expiresAt: createdAt + 3_600_000 }),
    lastUsedAt: null,
    createdAt,
    signInId: isOfAgent ? signInId : null,
  }
  await database.insertInto('agentToken').values(row).execute()
  // Agents get one every hour, which would fill the user's list.
  await database
    .deleteFrom('agentToken')
    .where('ownerId', '=', ownerId)
    .where('name', '=', harnessTokenName)
    .where('expiresAt', '<=', createdAt)
    .execute()
  return { ...toAccessToken(row), token }
}

export async function listTokens(database: Database, ownerId: string): Promise<AccessToken[]> {
  const rows = await database
    .selectFrom('agentToken')
    .selectAll()
    .where('ownerId', '=', ownerId)
    .orderBy('createdAt', 'desc')
    .execute()
  return rows.map(toAccessToken)
}

export async function updateToken(
  database: Database,
  ownerId: string,
  { id, ...settings }: TokenSettings & { id: string },
): Promise<AccessToken> {
  const row = await database
    .updateTable('agentToken')
    .set(columnsOf(settings))
    .where('ownerId', '=', ownerId)
    .where('id', '=', id)
    .returningAll()
    .executeTakeFirst()
  if (!row) throw new TRPCError({ code: 'NOT_FOUND', message: 'This token does not exist.' })
  return toAccessToken(row)
}

export const deleteToken = (database: Database, ownerId: string, id: string) =>
  database.deleteFrom('agentToken').where('ownerId', '=', ownerId).where('id', '=', id).execute()

/** Called for a new password, because the old one may have been used to create tokens. */
export const deleteAllTokens = (database: Database, ownerId: string) =>
  database.deleteFrom('agentToken').where('ownerId', '=', ownerId).execute()

/** Milliseconds. Avoids a write for each request. */
const usePrecision = 60_000

interface TokenUser {
  userId: string
  scopes: readonly TokenScope[]
}

/**
 * Authenticates by access token. Returns null for invalid tokens, undefined without one. Ignores the client's marker
 * token, which grants no access.
 */
export async function tokenUser(
  database: Database,
  { headers }: IncomingMessage,
): Promise<TokenUser | { hasExpired: true } | null | undefined> {
  const [, token = ''] = /^Bearer\s+(\S+)$/i.exec(headers.authorization ?? '') ?? []
  if (!token.startsWith(prefix)) return undefined
  const row = await database
    .selectFrom('agentToken')
    .selectAll()
    .where('tokenHash', '=', hash(token))
    .executeTakeFirst()
  const now = Date.now()
  if (!row) return null
  if (row.expiresAt !== null && row.expiresAt <= now) return { hasExpired: true }
  if (row.signInId !== null && !(await isSignedIn(database, row.ownerId, row.signInId))) return null
  if (now - (row.lastUsedAt ?? 0) > usePrecision) {
    const use = database.updateTable('agentToken').set({ lastUsedAt: now }).where('id', '=', row.id)
    // On a full disk, programs could not even read otherwise.
    await withDiskReserve(() => use.execute())
  }
  return { userId: row.ownerId, scopes: JSON.parse(row.scopesJson) }
}
