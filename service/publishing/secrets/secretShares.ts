import { createHash, hkdfSync, randomUUID } from 'node:crypto'
import type { SecretSharePayload } from '../../../src/contracts/publishing/secretShare.ts'
import type { Database } from '../../database/openDatabase.ts'
import { seal, unseal } from '../../secretKey.ts'
import { newShareToken } from '../shareToken.ts'

/** Tokens are random and long, so a fast hash is safe. */
const hash = (token: string) => createHash('sha256').update(token).digest('base64url')

/** The token is not stored, so the database and the service's keys are not enough to decrypt a secret. */
const keyOf = (token: string) => Buffer.from(hkdfSync('sha256', token, '', 'quenzo secret share', 32))

interface SecretShareOptions {
  payload: SecretSharePayload
  expiresInSeconds: number
  maxViews: number
  /** The secret of an App that the link leads to. The link ends with it. */
  appSecretId?: string
}

/** Returns the token, which can't be read again. */
export async function createSecretShare(
  database: Database,
  ownerId: string,
  { payload, expiresInSeconds, maxViews, appSecretId }: SecretShareOptions,
) {
  const id = randomUUID()
  const token = newShareToken()
  const expiresAt = Date.now() + expiresInSeconds * 1000
  await database
    .insertInto('secretShare')
    .values({
      id,
      ownerId,
      tokenHash: hash(token),
      sealedPayload: seal(keyOf(token), JSON.stringify(payload)),
      expiresAt,
      viewsLeft: maxViews,
      appSecretId,
    })
    .execute()
  return { id, token, expiresAt: new Date(expiresAt) }
}

export const revokeSecretShare = (database: Database, ownerId: string, id: string) =>
  database.deleteFrom('secretShare').where('ownerId', '=', ownerId).where('id', '=', id).execute()

/** Milliseconds. */
const viewKept = 10 * 60_000

/** What visitors have seen lately, still sealed, by their token and the id of their view. */
const lateViews = new Map<string, string>()

/**
 * Uses up one view. A visitor whose answer was lost asks again with the same `viewId`, which costs no other one. Returns undefined
 * once the share has expired, was revoked, or has no views left.
 */
export async function revealSecretShare(
  database: Database,
  token: string,
  viewId: string = randomUUID(),
): Promise<SecretSharePayload | undefined> {
  const view = hash(token + viewId)
  const sealedPayload = lateViews.get(view) ?? (await takeView(database, token))
  const text = sealedPayload && unseal(keyOf(token), sealedPayload)
  if (!text) return undefined
  lateViews.set(view, sealedPayload)
  setTimeout(() => lateViews.delete(view), viewKept).unref()
  return JSON.parse(text)
}

async function takeView(database: Database, token: string): Promise<string | undefined> {
  // Atomic, so that concurrent requests can't share the last view.
  const share = await database
    .updateTable('secretShare')
    .set((eb) => ({ viewsLeft: eb('viewsLeft', '-', 1) }))
    .where('tokenHash', '=', hash(token))
    .where('viewsLeft', '>', 0)
    .where('expiresAt', '>', Date.now())
    .returning('sealedPayload')
    .executeTakeFirst()
  await database
    .deleteFrom('secretShare')
    .where((eb) => eb.or([eb('viewsLeft', '<=', 0), eb('expiresAt', '<=', Date.now())]))
    .execute()
  return share?.sealedPayload
}
