import type { Capability } from '../../../contracts/apps/vocabulary.ts'
import { notifyCompanionActivity } from '../../../stores/frame/companionActivity.ts'
import { showAppNotification } from '../../notifications/showAppNotification.ts'
import type { HostDataClient } from '../data/createHostDataClient.ts'
import { generateWithDesktopAgent, usesDesktopAgentRuntime } from '../data/desktopAgent.ts'
import { dispatchEntityRequest } from '../data/dispatchEntityRequest.ts'
import { dispatchSecretRequest } from '../data/dispatchSecretRequest.ts'
import type { MessageOf } from '../messages/customViewMessage.ts'
import { findMissingPermission } from './findMissingPermission.ts'
import type { LoadedCustomView } from './LoadedCustomView.ts'

interface ViewStorage {
  get: (key: string) => Promise<unknown>
  set: (key: string, value: unknown) => Promise<unknown>
  remove: (key: string) => Promise<unknown>
}

/** The host's services for a view. */
export interface ViewServices {
  appId: string
  /** The App's name in the user's language. */
  title: string
  capabilities: readonly Capability[]
  client?: HostDataClient
  /** Replaces the client's storage. */
  storage?: ViewStorage
  /** Whether an App is in the toolbar. */
  isInToolbar?: (appId: string) => boolean
  /** Set for a view under development, whose data is kept on the page. */
  loaded?: LoadedCustomView
  /** Aborts when the view has closed. Its user would pay for the rest of a model's answer. */
  signal?: AbortSignal
  /** Called with each chunk of a streamed answer. */
  onChunk: (text: string) => void
}

type ViewRequest = MessageOf<
  | 'storage'
  | 'asset-upload'
  | 'asset-url'
  | 'entity'
  | 'secret'
  | 'ai-availability'
  | 'ai-generate'
  | 'ai-generate-stream'
  | 'notification'
  | 'companion-activity'
  | 'app-status'
>

/** For each request: the action of the response, the default error code, and the handler. */
const answers = {
  storage: { action: 'storage-result', failure: 'STORAGE_FAILED', answer: answerStorage },
  'asset-upload': { action: 'asset-result', failure: 'ASSET_FAILED', answer: answerUpload },
  'asset-url': { action: 'asset-result', failure: 'ASSET_FAILED', answer: answerAssetUrl },
  entity: {
    action: 'entity-result',
    failure: 'ENTITY_FAILED',
    answer: (message: MessageOf<'entity'>, { loaded, client }: ViewServices) =>
      dispatchEntityRequest(message, loaded?.entities, client?.entities),
  },
  secret: { action: 'secret-result', failure: 'SECRET_FAILED', answer: answerSecret },
  'ai-availability': { action: 'ai-result', failure: 'AI_FAILED', answer: answerAvailability },
  'ai-generate': { action: 'ai-result', failure: 'AI_FAILED', answer: answerGeneration },
  'ai-generate-stream': { action: 'ai-result', failure: 'AI_FAILED', answer: answerGeneration },
  notification: { action: 'notification-result', failure: 'unsupported', answer: answerNotification },
  'companion-activity': {
    action: 'companion-result',
    failure: 'COMPANION_ACTIVITY_FAILED',
    answer: answerActivity,
  },
  'app-status': {
    action: 'app-status-result',
    failure: 'APP_STATUS_FAILED',
    answer: async ({ appId }: MessageOf<'app-status'>, { isInToolbar }: ViewServices) =>
      isInToolbar?.(appId) ?? false,
  },
} satisfies {
  [Action in ViewRequest['action']]: {
    action: string
    failure: string
    answer: (message: MessageOf<Action>, services: ViewServices) => unknown
  }
}

export const isViewRequest = (message: { action: string }): message is ViewRequest =>
  Object.hasOwn(answers, message.action)

interface ViewAnswer {
  action: string
  requestId: string
  ok: boolean
  value?: unknown
  /** An error code. */
  error?: string
}

/** Handles a request of a view. Never rejects: errors are part of the response. */
export async function answerViewRequest(message: ViewRequest, services: ViewServices): Promise<ViewAnswer> {
  const { action, failure } = answers[message.action]
  const answer = answers[message.action].answer as (
    message: ViewRequest,
    services: ViewServices,
  ) => Promise<unknown>
  const head = { action, requestId: message.requestId }
  const { loaded } = services
  const missing = loaded && findMissingPermission(message, loaded.capabilities)
  // The test data is open to each view, so the App would fail only once it is installed.
  if (missing)
    loaded.onActivity({ kind: 'error', detail: `${message.action}: installed, it needs ${missing}` })
  try {
    return { ...head, ok: true, value: await answer(message, services) }
  } catch (error) {
    return { ...head, ok: false, error: (error instanceof Error && error.message) || failure }
  }
}

/** The maximum number of open requests, the same as for workers. */
const mostOpen = 32

/** Returns a handler for the requests of one view. It limits them, because hundreds at once would freeze the page. */
export function createAnswering() {
  let open = 0
  return async (message: ViewRequest, services: ViewServices): Promise<ViewAnswer> => {
    const { requestId, action } = message
    if (open >= mostOpen) {
      return { action: answers[action].action, requestId, ok: false, error: 'RATE_LIMITED' }
    }
    open += 1
    const answer = await answerViewRequest(message, services)
    open -= 1
    return answer
  }
}

function clientOf({ client }: ViewServices): HostDataClient {
  if (!client) throw new Error('DATA_CLIENT_UNAVAILABLE')
  return client
}

/** Throws if the App is not installed or lacks the permission. */
function refuseWithout(capability: Capability, { loaded, capabilities }: ViewServices, code: string) {
  if (loaded) throw new Error(code)
  if (!capabilities.includes(capability)) throw new Error('CAPABILITY_DENIED')
}

async function answerStorage(message: MessageOf<'storage'>, services: ViewServices) {
  const { operation, key } = message
  const { loaded } = services
  if (loaded) {
    const stored = loaded.storage.get(key) ?? null
    if (operation === 'set') loaded.storage.set(key, message.value)
    if (operation === 'remove') loaded.storage.delete(key)
    loaded.onActivity({ kind: 'storage', detail: `${operation} settings/${key}` })
    return operation === 'get' ? stored : undefined
  }
  const storage = services.storage ?? clientOf(services).storage
  if (operation === 'get') return storage.get(key)
  if (operation === 'set') await storage.set(key, message.value)
  else await storage.remove(key)
}

async function answerUpload(message: MessageOf<'asset-upload'>, services: ViewServices) {
  const { entityTypeKey, fileName, mediaType, data } = message
  const url = `data:${mediaType};base64,${data}`
  const { loaded } = services
  if (loaded) {
    const assetId = `dev_asset_${loaded.assets.size + 1}`
    loaded.assets.set(assetId, url)
    loaded.onActivity({ kind: 'asset', detail: `upload ${fileName}` })
    return { assetId, url }
  }
  const { assets } = clientOf(services)
  // For many megabytes, this is faster than decoding them in a loop.
  const bytes = new Uint8Array(await (await fetch(url)).arrayBuffer())
  return assets.upload({ entityTypeKey, fileName, mediaType, bytes })
}

async function answerAssetUrl({ assetId }: MessageOf<'asset-url'>, services: ViewServices) {
  const { loaded } = services
  if (!loaded) return clientOf(services).assets.url(assetId)
  loaded.onActivity({ kind: 'asset', detail: `read ${assetId}` })
  const url = loaded.assets.get(assetId)
  if (!url) throw new Error('ASSET_NOT_FOUND')
  return url
}

async function answerSecret(message: MessageOf<'secret'>, { loaded, client }: ViewServices) {
  if (loaded) throw new Error('SECRETS_REQUIRE_INSTALLED_APP')
  return dispatchSecretRequest(message, client?.secrets)
}

async function answerAvailability({ feature }: MessageOf<'ai-availability'>, services: ViewServices) {
  const { loaded, capabilities } = services
  if (loaded || !capabilities.includes('ai:generate')) return { feature, available: false }
  if (usesDesktopAgentRuntime()) return { feature, available: true }
  return clientOf(services).ai.availability(feature)
}

async function answerGeneration(
  { action, prompt, system, maxOutputTokens }: MessageOf<'ai-generate' | 'ai-generate-stream'>,
  services: ViewServices,
) {
  refuseWithout('ai:generate', services, 'AI_REQUIRES_INSTALLED_APP')
  const { signal } = services
  if (usesDesktopAgentRuntime()) {
    const onText = action === 'ai-generate' ? () => {} : piecesOf(services.onChunk)
    return generateWithDesktopAgent({ prompt, system, signal, onText })
  }
  const { ai } = clientOf(services)
  const input = { prompt, system, maxOutputTokens }
  return action === 'ai-generate'
    ? ai.generate(input, signal)
    : ai.generateStream(input, services.onChunk, signal)
}

/** Returns a callback for growing texts that passes on only the new part of each. */
function piecesOf(onChunk: (piece: string) => void) {
  let before = ''
  return (text: string) => {
    const piece = text.startsWith(before) ? text.slice(before.length) : text
    before = text
    if (piece) onChunk(piece)
  }
}

async function answerNotification(
  { title, body }: MessageOf<'notification'>,
  { appId, title: appLabel, capabilities }: ViewServices,
) {
  const capabilityGranted = capabilities.includes('device:notifications')
  return showAppNotification({ appId, appLabel, title, body, capabilityGranted })
}

async function answerActivity(
  { entityId, occurrenceKey }: MessageOf<'companion-activity'>,
  services: ViewServices,
) {
  refuseWithout('companion:activity', services, 'COMPANION_ACTIVITY_REQUIRES_INSTALLED_APP')
  const result = await clientOf(services).companion.recordActivity({ entityId, occurrenceKey })
  notifyCompanionActivity()
  return result
}
