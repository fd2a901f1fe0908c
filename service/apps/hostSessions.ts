import { createHash, randomBytes } from 'node:crypto'
import type { IncomingMessage } from 'node:http'
import { type HostSession, hostSessionPrefix } from '../../src/contracts/apps/hostSession.ts'
import type { AppManifest } from '../../src/contracts/apps/manifest/manifestFields.ts'
import type { AppTarget, Capability } from '../../src/contracts/apps/vocabulary.ts'
import type { Database } from '../database/openDatabase.ts'
import { isSignedIn } from '../tokens/isSignedIn.ts'
import { grantedOn } from './grants.ts'

/** Milliseconds. */
const lifetime = 600_000

/** Tokens are random and long, so a fast hash is safe. */
const hash = (token: string) => createHash('sha256').update(token).digest('base64url')

interface Asked {
  /** The sign-in that asks. The session ends with it. */
  signInId: string
  installationId: string
  target: AppTarget
  releaseId: string
}

/** Opens an App's data. Returns undefined if the App is switched off, or has moved to another release. */
export async function openHostSession(
  database: Database,
  ownerId: string,
  { signInId, installationId, target, releaseId }: Asked,
): Promise<HostSession | undefined> {
  const installation = await database
    .selectFrom('appInstallation')
    .innerJoin('appArtifact', 'appArtifact.releaseId', 'appInstallation.releaseId')
    .select('id')
    .where('ownerId', '=', ownerId)
    .where('id', '=', installationId)
    .where('state', '=', 'ENABLED')
    .where('appInstallation.releaseId', '=', releaseId)
    .where('target', '=', target)
    .executeTakeFirst()
  if (!installation) return undefined
  const accessToken = hostSessionPrefix + randomBytes(32).toString('base64url')
  const expiresAt = Date.now() + lifetime
  await database.deleteFrom('appSession').where('expiresAt', '<', Date.now()).execute()
  await database
    .insertInto('appSession')
    .values({ tokenHash: hash(accessToken), signInId, installationId, target, expiresAt })
    .execute()
  return { accessToken, releaseId, expiresAt: new Date(expiresAt).toISOString() }
}

/** An App whose data a request may open, as far as it has been granted. */
export interface RunningApp {
  installationId: string
  ownerId: string
  manifest: AppManifest
  capabilities: ReadonlySet<Capability>
  networkDomains: readonly string[]
}

/** Finds the App by the request's token alone: a cookie would let any page of this origin in. */
export async function findRunningApp(
  database: Database,
  { headers }: IncomingMessage,
): Promise<RunningApp | undefined> {
  const [, token] = /^Bearer (\S+)$/i.exec(headers.authorization ?? '') ?? []
  if (!token?.startsWith(hostSessionPrefix)) return undefined
  const session = await database
    .selectFrom('appSession')
    .innerJoin('appInstallation', 'appInstallation.id', 'installationId')
    .innerJoin('appRelease', 'appRelease.id', 'releaseId')
    .select(['signInId', 'installationId', 'ownerId', 'target', 'consentsJson', 'manifestJson'])
    .where('tokenHash', '=', hash(token))
    .where('expiresAt', '>', Date.now())
    .where('state', '=', 'ENABLED')
    .executeTakeFirst()
  if (!session || !(await isSignedIn(database, session.ownerId, session.signInId))) return undefined
  const { installationId, ownerId, target, consentsJson, manifestJson } = session
  const manifest: AppManifest = JSON.parse(manifestJson)
  return { installationId, ownerId, manifest, ...grantedOn(manifest, JSON.parse(consentsJson), target) }
}
