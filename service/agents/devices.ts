import { createPublicKey, type KeyObject, randomUUID, verify } from 'node:crypto'
import { TRPCError } from '@trpc/server'
import type { Selectable } from 'kysely'
import type { DesktopDevice } from '../../src/contracts/agents/desktopDevice.ts'
import type { Database } from '../database/openDatabase.ts'
import type { Tables } from '../database/tables.ts'
import type { Challenges } from './Challenges.ts'

const toDevice = (row: Selectable<Tables['desktopDevice']>): DesktopDevice => ({
  id: row.id,
  name: row.name,
  platform: row.platform,
  remoteAccessEnabled: Boolean(row.remoteAccessEnabled),
  revokedAt: row.revokedAt === null ? null : new Date(row.revokedAt),
})

const refusal = (message: string) => new TRPCError({ code: 'FORBIDDEN', message })

interface Signed {
  challenge: string
  signature: string
}

interface Enrolment extends Signed {
  publicKey: string
  name: string
  platform: string
}

interface Store {
  database: Database
  challenges: Challenges
  userId: string
}

export async function registerDevice(
  { database, challenges, userId }: Store,
  { publicKey, name, platform, ...signed }: Enrolment,
): Promise<DesktopDevice> {
  const isFresh = challenges.take(signed.challenge, { userId, purpose: 'enrolment' })
  if (!isFresh || !isSignedBy(publicKey, signed)) throw refusal('This computer could not prove who it is.')
  const row = {
    id: randomUUID(),
    ownerId: userId,
    publicKey,
    name,
    platform,
    remoteAccessEnabled: false,
    revokedAt: null,
    createdAt: Date.now(),
  }
  const device = await database
    .insertInto('desktopDevice')
    .values(row)
    .onConflict((conflict) => conflict.columns(['ownerId', 'publicKey']).doUpdateSet({ name, platform }))
    .returningAll()
    .executeTakeFirstOrThrow()
  return toDevice(device)
}

/** Throws unless the computer has signed a challenge that was made for this purpose. */
export async function checkDeviceProof(
  { database, challenges, userId }: Store,
  purpose: 'localRun' | 'relay',
  deviceId: string,
  signed: Signed,
) {
  const isFresh = challenges.take(signed.challenge, { userId, purpose, deviceId })
  const device = await findDevice(database, userId, deviceId)
  if (!isFresh || !isSignedBy(device.publicKey, signed)) {
    throw refusal('This computer could not prove who it is.')
  }
}

export async function findDevice(database: Database, ownerId: string, id: string) {
  const device = await database
    .selectFrom('desktopDevice')
    .selectAll()
    .where('ownerId', '=', ownerId)
    .where('id', '=', id)
    .where('revokedAt', 'is', null)
    .executeTakeFirst()
  if (!device) throw new TRPCError({ code: 'NOT_FOUND', message: 'This computer does not exist.' })
  return device
}

/** Throws if the user's other devices may not use the computer. */
export async function checkRemoteAccess(database: Database, ownerId: string, id: string) {
  const { remoteAccessEnabled } = await findDevice(database, ownerId, id)
  if (!remoteAccessEnabled) throw refusal('Remote access to this computer is switched off.')
}

export async function listDevices(database: Database, ownerId: string): Promise<DesktopDevice[]> {
  const rows = await database
    .selectFrom('desktopDevice')
    .selectAll()
    .where('ownerId', '=', ownerId)
    .orderBy('createdAt')
    .execute()
  return rows.map(toDevice)
}

export async function setRemoteAccess(
  database: Database,
  ownerId: string,
  { deviceId, enabled }: { deviceId: string; enabled: boolean },
): Promise<DesktopDevice> {
  await findDevice(database, ownerId, deviceId)
  const device = await database
    .updateTable('desktopDevice')
    .set({ remoteAccessEnabled: enabled })
    .where('id', '=', deviceId)
    .returningAll()
    .executeTakeFirstOrThrow()
  return toDevice(device)
}

/** Signatures are as WebCrypto makes them. */
function isSignedBy(publicKey: string, { challenge, signature }: Signed): boolean {
  const key = readKey(publicKey)
  if (key?.asymmetricKeyDetails?.namedCurve !== 'prime256v1') return false
  const bytes = Buffer.from(signature, 'base64url')
  return verify('sha256', Buffer.from(challenge), { key, dsaEncoding: 'ieee-p1363' }, bytes)
}

function readKey(publicKey: string): KeyObject | undefined {
  try {
    return createPublicKey({ key: Buffer.from(publicKey, 'base64url'), format: 'der', type: 'spki' })
  } catch {
    return undefined
  }
}
