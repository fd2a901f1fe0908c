import { createHash, randomBytes, randomUUID } from 'node:crypto'
import type { IncomingMessage } from 'node:http'
import { TRPCError } from '@trpc/server'
import type { AccessToken, TokenScope } from '../../src/contracts/tokens/agentToken.ts'
import type { Database } from '../database/openDatabase.ts'
import type { Tables } from '../database/tables.ts'

/** Tells our tokens from whatever else clients send in the same header. */
const prefix = 'quenzo_'

/** The secret is random and long, so a plain hash is as good as a slow one. */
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

/** Returns the new token with its secret, which nobody can read again. */
export async function createToken(database: Database, ownerId: string, settings: TokenSettings) {
  const token = prefix + randomBytes(32).toString('base64url')
  const row = {
    id: randomUUID(),
    ownerId,
    tokenHash: hash(token),
    ...columnsOf(settings),
    lastUsedAt: null,
    createdAt: Date.now(),
  }
  await database.insertInto('agentToken').values(row).execute()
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

/** For a new password: somebody who knew the old one may have created a token with it. */
export const deleteAllTokens = (database: Database, ownerId: string) =>
  database.deleteFrom('agentToken').where('ownerId', '=', ownerId).execute()

/** Milliseconds: a program may send a hundred requests in a row. */
const usePrecision = 60_000

export interface TokenUser {
  userId: string
  scopes: readonly TokenScope[]
}

/**
 * Whose token a request carries: null for one that is unknown or expired, undefined for none. Clients send a marker in
 * the same header, which grants nothing.
 */
export async function tokenUser(
  database: Database,
  { headers }: IncomingMessage,
): Promise<TokenUser | null | undefined> {
  const [, token = ''] = /^Bearer\s+(\S+)$/i.exec(headers.authorization ?? '') ?? []
  if (!token.startsWith(prefix)) return undefined
  const row = await database
    .selectFrom('agentToken')
    .selectAll()
    .where('tokenHash', '=', hash(token))
    .executeTakeFirst()
  const now = Date.now()
  if (!row || (row.expiresAt !== null && row.expiresAt <= now)) return null
  if (now - (row.lastUsedAt ?? 0) > usePrecision) {
    await database.updateTable('agentToken').set({ lastUsedAt: now }).where('id', '=', row.id).execute()
  }
  return { userId: row.ownerId, scopes: JSON.parse(row.scopesJson) }
}
