import type { EntityQuery } from '../../../contracts/apps/appDataInputs.ts'
import { dataUrl } from '../../../platform/dataUrl.ts'
import { AppDataSession, refusalOf } from '../../data/AppDataSession.ts'
import { pathSegment } from '../../data/pathSegment.ts'
import type { InstalledRelease, RequestOptions } from '../../release/runtimeAddress.ts'
import type { ViewEntity } from '../document/installViewBridge.ts'
import { readAiStream } from './readAiStream.ts'
import { afterSecretChanges, changeSecret } from './secretChanges.ts'
import { afterSettingChange, changeSetting } from './settingChanges.ts'

interface StoredState {
  value: unknown
  version: number
}

interface UploadedFile {
  entityTypeKey: string
  fileName: string
  mediaType: string
  bytes: Uint8Array<ArrayBuffer>
}

interface Generation {
  prompt: string
  system?: string
  maxOutputTokens?: number
}

export type HostDataClient = ReturnType<typeof createHostDataClient>

/** Percent-encodes names with characters that headers don't allow. */
const headerOf = (name: string) =>
  /^[\x20-\x7e]*$/.test(name) ? name : `UTF-8''${encodeURIComponent(name.toWellFormed())}`

const isChangedElsewhere = (error: unknown) =>
  error instanceof Error && ['VERSION_CONFLICT', 'SECRET_NOT_FOUND'].includes(error.message)

/** Accesses the data of a view's App. The view itself never gets the access token. */
export function createHostDataClient(
  { viewId, ...release }: InstalledRelease & { viewId?: string },
  options?: RequestOptions,
) {
  const session = new AppDataSession(release, options)

  async function accept(response: Response): Promise<Response> {
    if (!response.ok) throw new Error(await refusalOf(response))
    return response
  }

  const send = (method: string, path: string, body: unknown, signal?: AbortSignal) =>
    session.request(path, {
      method,
      signal,
      headers: {
        Accept: 'application/json',
        ...(body !== undefined && { 'Content-Type': 'application/json' }),
      },
      body: JSON.stringify(body),
    })

  async function call<Answer = unknown>(
    request: `${'GET' | 'POST' | 'PUT' | 'PATCH' | 'DELETE'} /${string}`,
    body?: unknown,
    signal?: AbortSignal,
  ): Promise<Answer> {
    const [method = '', path = ''] = request.split(' ')
    const response = await accept(await send(method, path, body, signal))
    return response.json().catch(() => ({}))
  }

  const placeOf = (key: string) => `${release.installationId} ${key}`
  const statePath = (key: string) => `/state/settings/${pathSegment(key)}` as const

  async function readState(key: string, signal?: AbortSignal): Promise<StoredState | null> {
    const response = await send('GET', statePath(key), undefined, signal)
    return response.status === 404 ? null : (await accept(response)).json().catch(() => ({}))
  }

  async function writeState(key: string, value: unknown, signal?: AbortSignal) {
    const state = await readState(key, signal)
    return call(`PUT ${statePath(key)}`, { value, baseVersion: state?.version }, signal)
  }

  function createSecret(payload: unknown, id?: string, signal?: AbortSignal) {
    const create = () => call('POST /secrets', { payload, id }, signal)
    return id === undefined ? create() : changeSecret(id, create)
  }

  /** Returns a data URL, because a view's frame can't load the page's object URLs. */
  async function assetUrl(assetId: string, signal?: AbortSignal): Promise<string> {
    const path = `/assets/${pathSegment(assetId)}/content`
    const response = await accept(await session.request(path, { signal }))
    return dataUrl(await response.blob())
  }

  return {
    prewarm: () => session.prewarm(),
    storage: {
      async get(key: string) {
        await afterSettingChange(placeOf(key))
        return (await readState(key))?.value ?? null
      },
      set: (key: string, value: unknown, signal?: AbortSignal) =>
        changeSetting(placeOf(key), () =>
          writeState(key, value, signal).catch((error) => {
            // Another window has changed it meanwhile.
            if (!(error instanceof Error) || error.message !== 'VERSION_CONFLICT') throw error
            return writeState(key, value, signal)
          }),
        ),
      remove: (key: string, signal?: AbortSignal) =>
        changeSetting(placeOf(key), async () => {
          const state = await readState(key, signal)
          if (state) await call(`DELETE ${statePath(key)}?baseVersion=${state.version}`, undefined, signal)
        }),
    },
    assets: {
      url: assetUrl,
      async upload({ entityTypeKey, fileName, mediaType, bytes }: UploadedFile, signal?: AbortSignal) {
        // A single record holds all pictures of a view.
        const holder = {
          typeKey: entityTypeKey,
          data: { role: 'custom-view-assets', viewId },
          idempotencyKey: `custom-view-assets:${viewId}`,
        }
        const { id } = await call<ViewEntity>('POST /entities', holder, signal)
        const response = await session.request('/assets', {
          method: 'POST',
          signal,
          headers: {
            Accept: 'application/json',
            'Content-Type': mediaType,
            'X-Entity-Id': id,
            'X-File-Name': headerOf(fileName),
          },
          body: bytes,
        })
        const answer = await (await accept(response)).json().catch(() => ({}))
        const assetId: unknown = answer?.asset?.id
        if (typeof assetId !== 'string') throw new Error('INVALID_ASSET_RESPONSE')
        return { assetId, url: await assetUrl(assetId, signal) }
      },
    },
    entities: {
      create: (input: unknown, signal?: AbortSignal) => call('POST /entities', input, signal),
      query: (query: EntityQuery | Record<string, unknown>, signal?: AbortSignal) =>
        call('POST /entities/query', query, signal),
      update: (id: string, input: { data: unknown; baseVersion: number }, signal?: AbortSignal) =>
        call(`PATCH /entities/${pathSegment(id)}`, input, signal),
      trash: (id: string, baseVersion: number, signal?: AbortSignal) =>
        call(`POST /entities/${pathSegment(id)}/trash`, { baseVersion }, signal),
      restore: (id: string, baseVersion: number, signal?: AbortSignal) =>
        call(`POST /entities/${pathSegment(id)}/restore`, { baseVersion }, signal),
    },
    secrets: {
      list: (signal?: AbortSignal) => call('GET /secrets', undefined, signal),
      create: createSecret,
      /** People may have left the App with changes on their way, and opened it again. */
      async reveal(id: string, signal?: AbortSignal) {
        await afterSecretChanges(id)
        return call(`POST /secrets/${pathSegment(id)}/reveal`, undefined, signal)
      },
      update: (id: string, payload: unknown, baseVersion: number, copyId?: string, signal?: AbortSignal) =>
        changeSecret(id, () =>
          call(`PATCH /secrets/${pathSegment(id)}`, { payload, baseVersion }, signal),
        ).catch((error) => {
          if (copyId === undefined || !isChangedElsewhere(error)) throw error
          return createSecret(payload, copyId, signal)
        }),
      trash: (id: string, baseVersion: number, signal?: AbortSignal) =>
        call(`POST /secrets/${pathSegment(id)}/trash`, { baseVersion }, signal),
      shares: (id: string, signal?: AbortSignal) =>
        call(`GET /secrets/${pathSegment(id)}/shares`, undefined, signal),
      share: (id: string, limits: object = {}, signal?: AbortSignal) =>
        call(`POST /secrets/${pathSegment(id)}/shares`, limits, signal),
      revokeShare: (shareId: string, signal?: AbortSignal) =>
        call(`POST /secret-shares/${pathSegment(shareId)}/revoke`, undefined, signal),
    },
    ai: {
      availability: (feature: string, signal?: AbortSignal) =>
        call<{ feature: string; available: boolean }>('POST /ai/availability', { feature }, signal),
      generate: (input: Generation, signal?: AbortSignal) =>
        call<{ text: string }>('POST /ai/generate', input, signal),
      async generateStream(input: Generation, onChunk: (text: string) => void, signal?: AbortSignal) {
        const response = await session.request('/ai/generate-stream', {
          method: 'POST',
          signal,
          headers: { Accept: 'application/x-ndjson', 'Content-Type': 'application/json' },
          body: JSON.stringify(input),
        })
        return readAiStream(await accept(response), onChunk)
      },
    },
    companion: {
      recordActivity: (input: { entityId: string; occurrenceKey: string }, signal?: AbortSignal) =>
        call('POST /companion/activity', input, signal),
    },
  }
}
