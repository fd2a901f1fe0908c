import type { IncomingMessage, ServerResponse } from 'node:http'
import { z } from 'zod'
import { appDataInputs as inputs } from '../../../src/contracts/apps/appDataInputs.ts'
import type { Capability } from '../../../src/contracts/apps/vocabulary.ts'
import { ModelRefusal } from '../../ai/models/ModelServer.ts'
import { awardSparks } from '../../companion/awardSparks.ts'
import type { Database } from '../../database/openDatabase.ts'
import { fileHeaders } from '../../files/fileHeaders.ts'
import { answerJson, type Handler, readBytes } from '../../http/answers.ts'
import type { Settings } from '../../settings.ts'
import { findRunningApp, type RunningApp } from '../hostSessions.ts'
import { importAsset, largestAsset, readAsset, storeAsset } from './assets.ts'
import { DataRefusal } from './DataRefusal.ts'
import { createEntity, setEntityTrashed, updateEntity } from './entities.ts'
import { extractContent } from './extractContent.ts'
import { fetchNetwork } from './fetchNetwork.ts'
import { aiAvailability, generate } from './generate.ts'
import { queryEntities } from './queryEntities.ts'
import {
  createSecret,
  listSecretShares,
  listSecrets,
  revealSecret,
  revokeShare,
  shareSecret,
  trashSecret,
  updateSecret,
} from './secrets.ts'
import { deleteState, putState, readState } from './state.ts'

interface DataCall {
  database: Database
  settings: Settings
  app: RunningApp
  /** The parts of the path that a route leaves open. */
  parts: string[]
  url: URL
  request: IncomingMessage
  response: ServerResponse
  /** Reads and checks the body. */
  body: <Input extends z.core.$ZodType>(input: Input) => Promise<z.output<Input>>
}

interface DataRoute {
  /** Method and path, with `*` for any one part. */
  path: string
  /** The App needs one of these. Without any, everybody may ask. */
  needs?: Capability[]
  /** Returns what is sent as JSON, or nothing once it has answered by itself. */
  answer: (call: DataCall) => Promise<unknown>
}

const reads: Capability[] = ['data:own:read']
const writes: Capability[] = ['data:own:write']
const readsState: Capability[] = ['state:own:read', 'data:own:read']
const writesState: Capability[] = ['state:own:write', 'data:own:write']

const placeOf = ([namespace = '', key = '']: string[]) => ({ namespace, key })

const routes: DataRoute[] = [
  {
    path: 'POST entities',
    needs: writes,
    answer: async ({ database, app, body }) => createEntity(database, app, await body(inputs.createEntity)),
  },
  {
    path: 'POST entities/query',
    needs: reads,
    answer: async ({ database, app, body }) => queryEntities(database, app, await body(inputs.queryEntities)),
  },
  {
    path: 'PATCH entities/*',
    needs: writes,
    answer: async ({ database, app, parts: [id = ''], body }) =>
      updateEntity(database, app, id, await body(inputs.updateEntity)),
  },
  {
    path: 'POST entities/*/trash',
    needs: writes,
    answer: async ({ database, app, parts: [id = ''], body }) =>
      setEntityTrashed(database, app, id, { ...(await body(inputs.byVersion)), isTrashed: true }),
  },
  {
    path: 'POST entities/*/restore',
    needs: writes,
    answer: async ({ database, app, parts: [id = ''], body }) =>
      setEntityTrashed(database, app, id, { ...(await body(inputs.byVersion)), isTrashed: false }),
  },
  {
    path: 'GET state/*/*',
    needs: readsState,
    answer: async ({ database, app, parts }) => readState(database, app, placeOf(parts)),
  },
  {
    path: 'PUT state/*/*',
    needs: writesState,
    answer: async ({ database, app, parts, body }) =>
      putState(database, app, placeOf(parts), await body(inputs.putState)),
  },
  {
    path: 'DELETE state/*/*',
    needs: writesState,
    answer: async ({ database, app, parts, url }) =>
      deleteState(database, app, placeOf(parts), Number(url.searchParams.get('baseVersion'))),
  },
  { path: 'POST assets', needs: ['assets:own:write'], answer: uploadAsset },
  { path: 'GET assets/*/content', needs: ['assets:own:read'], answer: sendAsset },
  {
    path: 'POST assets/import',
    needs: ['assets:own:write'],
    answer: async ({ database, app, body }) => importAsset(database, app, await body(inputs.importAsset)),
  },
  {
    path: 'POST network/fetch',
    needs: ['network:http'],
    answer: async ({ app, body }) => fetchNetwork(app, await body(inputs.fetchNetwork)),
  },
  {
    path: 'POST content/extract',
    needs: ['network:http'],
    answer: async ({ app, body }) => extractContent(app, await body(inputs.extractContent)),
  },
  {
    path: 'GET secrets',
    needs: ['secrets:own:read'],
    answer: async ({ database, app }) => listSecrets(database, app),
  },
  {
    path: 'POST secrets',
    needs: ['secrets:own:write'],
    answer: async ({ database, app, body }) => createSecret(database, app, await body(inputs.createSecret)),
  },
  {
    path: 'POST secrets/*/reveal',
    needs: ['secrets:own:read'],
    answer: async ({ database, app, parts: [id = ''] }) => revealSecret(database, app, id),
  },
  {
    path: 'PATCH secrets/*',
    needs: ['secrets:own:write'],
    answer: async ({ database, app, parts: [id = ''], body }) =>
      updateSecret(database, app, id, await body(inputs.updateSecret)),
  },
  {
    path: 'POST secrets/*/trash',
    needs: ['secrets:own:write'],
    answer: async ({ database, app, parts: [id = ''], body }) =>
      trashSecret(database, app, id, (await body(inputs.byVersion)).baseVersion),
  },
  {
    path: 'GET secrets/*/shares',
    needs: ['secrets:share'],
    answer: async ({ database, app, parts: [id = ''] }) => listSecretShares(database, app, id),
  },
  {
    path: 'POST secrets/*/shares',
    needs: ['secrets:share'],
    answer: async ({ database, app, settings, parts: [id = ''], body }) =>
      shareSecret(database, app, id, {
        ...(await body(inputs.shareSecret)),
        siteOrigin: settings.publicOrigin,
      }),
  },
  {
    path: 'POST secret-shares/*/revoke',
    needs: ['secrets:share'],
    answer: async ({ database, app, parts: [id = ''] }) => revokeShare(database, app, id),
  },
  {
    // An App may ask this without the capability, and learns that it has none.
    path: 'POST ai/availability',
    answer: async ({ database, app, settings, body }) => {
      await body(inputs.aiAvailability)
      return aiAvailability(database, app, settings)
    },
  },
  {
    path: 'POST ai/generate',
    needs: ['ai:generate'],
    answer: async (call) => {
      let text = ''
      for await (const piece of await piecesOf(call)) text += piece
      return { text }
    },
  },
  { path: 'POST ai/generate-stream', needs: ['ai:generate'], answer: streamAnswer },
  {
    path: 'POST companion/activity',
    needs: ['companion:activity'],
    answer: async ({ database, app, body }) => {
      const { entityId, occurrenceKey } = await body(inputs.recordActivity)
      const occurrence = `${app.manifest.appId} ${entityId} ${occurrenceKey}`
      return database
        .transaction()
        .execute((transaction) => awardSparks(transaction, app.ownerId, 'APP_ACTIVITY', occurrence))
    },
  },
]

/** Names that a header can't carry as they are come percent-encoded. */
function readFileName(header: unknown): string {
  const [, encoded] = /^UTF-8''(.*)$/i.exec(String(header ?? '')) ?? []
  try {
    return encoded === undefined ? String(header ?? '') : decodeURIComponent(encoded)
  } catch {
    throw new DataRefusal(400, 'INVALID_REQUEST')
  }
}

async function uploadAsset({ database, app, request }: DataCall) {
  const { headers } = request
  const described = inputs.uploadAsset.safeParse({
    entityId: headers['x-entity-id'],
    fileName: readFileName(headers['x-file-name']),
    mediaType: headers['content-type'],
  })
  if (!described.success) throw new DataRefusal(400, 'INVALID_REQUEST')
  const content = await readBytes(request, largestAsset)
  if (!content) throw new DataRefusal(413, 'ASSET_TOO_LARGE')
  return storeAsset(database, app, described.data, content)
}

async function sendAsset({ database, app, parts: [id = ''], response }: DataCall) {
  const { name, mime, content } = await readAsset(database, app, id)
  response.writeHead(200, { ...fileHeaders({ name, mime }, false), 'content-length': content.length })
  response.end(content)
}

async function piecesOf({ database, app, settings, response, body }: DataCall) {
  const input = await body(inputs.generate)
  const leaving = new AbortController()
  response.once('close', () => leaving.abort())
  return generate(database, app, { input, settings, signal: leaving.signal })
}

/** One JSON record a line. The last one has the whole text; without it the answer was interrupted. */
async function streamAnswer(call: DataCall) {
  const pieces = await piecesOf(call)
  const { response } = call
  const send = (record: object) => {
    if (!response.headersSent) {
      // Proxies would wait for more.
      response.writeHead(200, { 'content-type': 'application/x-ndjson', 'x-accel-buffering': 'no' })
    }
    response.write(`${JSON.stringify(record)}\n`)
  }
  let text = ''
  for await (const delta of pieces) {
    text += delta
    send({ type: 'text-delta', delta })
  }
  send({ type: 'done', text })
  response.end()
}

const matches = (pattern: string, path: string) => {
  const [wanted, given] = [pattern.split('/'), path.split('/')]
  return (
    wanted.length === given.length && wanted.every((part, index) => part === '*' || part === given[index])
  )
}

const prefix = '/api/extensions/data/'

async function answerCall(call: Omit<DataCall, 'parts' | 'app' | 'body'>) {
  const { database, request, url } = call
  const path = url.pathname.slice(prefix.length)
  const route = routes.find((other) => matches(other.path, `${request.method} ${path}`))
  const app = await findRunningApp(database, request)
  if (!app) throw new DataRefusal(401, 'SESSION_ENDED')
  if (!route) throw new DataRefusal(404, 'NOT_FOUND')
  if (route.needs && !route.needs.some((capability) => app.capabilities.has(capability))) {
    throw new DataRefusal(403, 'CAPABILITY_DENIED')
  }
  const names = path.split('/')
  const parts = route.path
    .split(' ')[1]
    ?.split('/')
    .flatMap((part, index) => (part === '*' ? decodeURIComponent(names[index] ?? '') : []))
  return route.answer({ ...call, app, parts: parts ?? [], body: (input) => readInput(request, input) })
}

/** Bytes. */
const longestBody = 2_097_152

async function readInput<Input extends z.core.$ZodType>(request: IncomingMessage, input: Input) {
  const body = await readBytes(request, longestBody)
  if (!body) throw new DataRefusal(413, 'REQUEST_TOO_LARGE')
  const { data, error } = z.safeParse(input, parseJson(body.toString('utf8')))
  if (error) throw new DataRefusal(400, 'INVALID_REQUEST', error.issues[0] && describe(error.issues[0]))
  return data
}

/** Names the field: only people who make Apps read this. */
const describe = ({ path, message }: z.core.$ZodIssue) =>
  path.length > 0 ? `${path.join('.')}: ${message}` : message

function parseJson(text: string): unknown {
  try {
    return JSON.parse(text || '{}')
  } catch {
    throw new DataRefusal(400, 'INVALID_REQUEST')
  }
}

interface DataRoutes {
  database: Database
  settings: Settings
}

/** The data of Apps: their records, settings, files and secrets, and what they reach through the service. */
export const dataRoutes =
  ({ database, settings }: DataRoutes): Handler =>
  async (request, response, url) => {
    try {
      const answer = await answerCall({ database, settings, request, response, url })
      if (answer !== undefined) answerJson(response, 200, answer)
    } catch (error) {
      // Too late for a status: a broken connection says that the answer is not whole.
      if (response.headersSent) return void response.destroy()
      if (error instanceof ModelRefusal)
        return refuse(response, new DataRefusal(502, 'AI_FAILED', error.message))
      if (!(error instanceof DataRefusal)) throw error
      refuse(response, error)
    }
  }

const refuse = (response: ServerResponse, { status, code, message }: DataRefusal) =>
  answerJson(response, status, { error: code, message })
