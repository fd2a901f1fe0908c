import type { IncomingMessage, ServerResponse } from 'node:http'
import { pipeline } from 'node:stream/promises'
import type { AppManifest } from '../../src/contracts/apps/manifest/manifestFields.ts'
import { APP_TARGETS, type AppTarget } from '../../src/contracts/apps/vocabulary.ts'
import type { Database } from '../database/openDatabase.ts'
import { fileHeaders } from '../files/fileHeaders.ts'
import { answerJson, answerMessage, type Handler, readJson } from '../http/answers.ts'
import { grantedOn } from './grants.ts'
import { openHostSession } from './hostSessions.ts'
import { findExport, readExport } from './keptExports.ts'

interface RuntimeRoutes {
  database: Database
  signInOf: (request: IncomingMessage) => Promise<{ userId?: string; signInId?: string }>
}

const prefix = '/api/app-runtime/'

/** Strangers wrote these files, so no browser may run them as pages of this origin. */
const inert = { 'content-type': 'application/octet-stream', 'x-content-type-options': 'nosniff' }

/** What runs on one target. Its content is read only when it is sent. */
interface Artifact {
  releaseId: string
  target: AppTarget
  sha256: string
}

interface SentFile {
  content: Uint8Array
  headers: Record<string, string>
}

function answerFile(response: ServerResponse, file: SentFile | undefined, cacheControl = 'no-store') {
  if (!file) return answerMessage(response, 404, 'Not found')
  const { content, headers } = file
  response.setHeader('cache-control', cacheControl)
  response.writeHead(200, { ...inert, ...headers, 'content-length': content.length }).end(content)
}

async function readBundle(database: Database, { releaseId, target, sha256 }: Artifact): Promise<SentFile> {
  const { bundle } = await database
    .selectFrom('appArtifact')
    .select('bundle')
    .where('releaseId', '=', releaseId)
    .where('target', '=', target)
    .executeTakeFirstOrThrow()
  const headers = { 'x-quenzo-release-id': releaseId, 'x-quenzo-artifact-sha256': sha256 }
  return { content: bundle, headers }
}

async function readResource(
  database: Database,
  { releaseId, target }: Artifact,
  [column, value = '']: ['id' | 'sha256', string | undefined],
): Promise<SentFile | undefined> {
  const file = await database
    .selectFrom('appResource')
    .select(['sha256', 'content'])
    .where('releaseId', '=', releaseId)
    .where('target', '=', target)
    .where(column, '=', value)
    .executeTakeFirst()
  const headers = { 'x-quenzo-release-id': releaseId, 'x-quenzo-resource-sha256': file?.sha256 ?? '' }
  return file && { content: file.content, headers }
}

/** Addresses that name their content by its digest: it never changes, and nobody can guess one. */
async function answerPublished(database: Database, response: ServerResponse, parts: string[]) {
  const [releaseId = '', target = '', sha256 = '', folder, resourceSha256, file] = parts
  const artifact = await database
    .selectFrom('appArtifact')
    .select(['releaseId', 'target', 'sha256'])
    .where('releaseId', '=', releaseId)
    .where('target', '=', target as AppTarget)
    .where('sha256', '=', sha256)
    .executeTakeFirst()
  if (!artifact) return answerMessage(response, 404, 'Not found')
  const forever = 'public, max-age=31536000, immutable'
  if (folder === 'bundle.js' && parts.length === 4) {
    return answerFile(response, await readBundle(database, artifact), forever)
  }
  const isResource = folder === 'resources' && file === 'file.bin' && parts.length === 6
  const resource = isResource ? await readResource(database, artifact, ['sha256', resourceSha256]) : undefined
  answerFile(response, resource, forever)
}

/** The texts that a manifest names: the client shows them before the App runs. */
const referencedKeys = ({ listing, commands, contributes }: AppManifest) => [
  listing.nameKey,
  listing.summaryKey,
  listing.descriptionKey,
  ...[...commands, ...contributes.items].map(({ titleKey }) => titleKey),
]

async function answerMetadata(
  database: Database,
  response: ServerResponse,
  installationId: string,
  { releaseId, target, sha256 }: Artifact,
) {
  const app = await database
    .selectFrom('appInstallation')
    .innerJoin('appRelease', 'appRelease.id', 'appInstallation.releaseId')
    .innerJoin('appArtifact', 'appArtifact.releaseId', 'appRelease.id')
    .select(['consentsJson', 'manifestJson', 'resourceIndexJson', 'localeIndexJson'])
    .where('appInstallation.id', '=', installationId)
    .where('target', '=', target)
    .executeTakeFirstOrThrow()
  const manifest: AppManifest = JSON.parse(app.manifestJson)
  const { capabilities, networkDomains } = grantedOn(manifest, JSON.parse(app.consentsJson), target)
  answerJson(response, 200, {
    installationId,
    releaseId,
    target,
    appId: manifest.appId,
    artifactSha256: sha256,
    referencedKeys: [...new Set(referencedKeys(manifest))].sort(),
    resourceIndex: JSON.parse(app.resourceIndexJson),
    localeIndex: JSON.parse(app.localeIndexJson),
    customViews: manifest.ui.customViews,
    networkDomains,
    capabilities: [...capabilities].sort(),
  })
}

async function answerSession(
  database: Database,
  request: IncomingMessage,
  response: ServerResponse,
  app: { ownerId: string; signInId: string; installationId: string; target: AppTarget },
) {
  const { releaseId } = await readJson(request)
  const session = await openHostSession(database, app.ownerId, { ...app, releaseId: String(releaseId) })
  if (session) answerJson(response, 200, session)
  else answerMessage(response, 409, 'This App has changed, or is switched off.')
}

/** The data of an App that is gone. */
async function answerExport(
  database: Database,
  response: ServerResponse,
  ownerId: string,
  installationId: string,
) {
  const kept = await findExport(database, ownerId, installationId)
  if (!kept) return answerMessage(response, 404, 'Not found')
  const file = { name: `${kept.appId}-data.json`, mime: 'application/json' }
  response.writeHead(200, fileHeaders(file, true))
  // People pause downloads, and this is the only copy of their data.
  response.setTimeout(0)
  // Fails when the client stops reading.
  await pipeline(readExport(database, installationId), response).catch(() => response.destroy())
}

/** What a client needs to run an App: its program, its files, and a session for its data. */
export const runtimeRoutes =
  ({ database, signInOf }: RuntimeRoutes): Handler =>
  async (request, response, { pathname }) => {
    const [installationId = '', ...parts] = pathname.slice(prefix.length).split('/').map(decodeURIComponent)
    if (installationId === 'published' && request.method === 'GET') {
      return answerPublished(database, response, parts)
    }
    const { userId: ownerId, signInId } = await signInOf(request)
    if (!ownerId || !signInId) return answerMessage(response, 401, 'Unauthorized')

    if (request.method === 'GET' && parts.join('/') === 'export') {
      return answerExport(database, response, ownerId, installationId)
    }

    const [name, folder, resourceId] = parts
    const target = APP_TARGETS.find((known) => known === name)
    const route = `${request.method} ${[folder, resourceId && '*'].filter(Boolean).join('/')}`
    if (target && route === 'POST session') {
      return answerSession(database, request, response, { ownerId, signInId, installationId, target })
    }
    const artifact =
      target &&
      (await database
        .selectFrom('appInstallation')
        .innerJoin('appArtifact', 'appArtifact.releaseId', 'appInstallation.releaseId')
        .select(['appArtifact.releaseId', 'target', 'sha256'])
        .where('ownerId', '=', ownerId)
        .where('id', '=', installationId)
        .where('state', '!=', 'UNINSTALLED')
        .where('target', '=', target)
        .executeTakeFirst())
    if (!artifact || parts.length > 3) return answerMessage(response, 404, 'Not found')
    if (route === 'GET ') return answerFile(response, await readBundle(database, artifact))
    if (route === 'GET metadata') return answerMetadata(database, response, installationId, artifact)
    if (route === 'GET resources/*') {
      return answerFile(response, await readResource(database, artifact, ['id', resourceId]))
    }
    answerMessage(response, 404, 'Not found')
  }
