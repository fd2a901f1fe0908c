import * as z from 'zod/mini'
import { parseRemoteView, type RemoteView } from '../../contracts/apps/remoteView/remoteView.ts'
import { localeKey } from '../../contracts/apps/schemaParts.ts'
import { AppDataSession, refusalOf } from '../data/AppDataSession.ts'
import type { InstalledRelease, RequestOptions } from '../release/runtimeAddress.ts'
import { type DataRoute, dataMethods, type HostMethod, hostDataRoute } from './hostDataRoute.ts'
import { type RpcHandler, RpcHandlerError, RpcServer } from './RpcServer.ts'

interface AppNotification {
  title: string
  body?: string
}

interface HostBrokerOptions extends RequestOptions {
  /** Called with a page that the App has rendered. */
  onRender?: (view: RemoteView) => void
  /** `messageKey` is the key of one of the App's texts. */
  onToast?: (messageKey: string) => void
  onConfirm?: (messageKey: string) => boolean | Promise<boolean>
  /** Returns the result for the App, for example "shown". */
  onNotification?: (notification: AppNotification) => string | Promise<string>
  /** Called when a request for data was lost on its way. The App only hears that it has failed. */
  onLostRequest?: () => void
}

const viewSchema = z.strictObject({ view: z.unknown() })

const messageSchema = z.strictObject({ messageKey: localeKey })

const notificationSchema = z.strictObject({
  title: z.string().check(z.maxLength(120), z.regex(/\S/)),
  body: z.optional(z.string().check(z.maxLength(240))),
})

function read<T extends z.ZodMiniType>(schema: T, payload: unknown): z.output<T> {
  const { data, success } = schema.safeParse(payload)
  if (!success) throw new Error('INVALID_REQUEST')
  return data
}

async function callData(
  session: AppDataSession,
  { path, method, body }: DataRoute,
  isFile: boolean,
  signal: AbortSignal,
) {
  const response = await session.request(path, {
    method,
    signal,
    headers: {
      Accept: isFile ? '*/*' : 'application/json',
      ...(body !== undefined && { 'Content-Type': 'application/json' }),
    },
    body: body === undefined ? undefined : JSON.stringify(body),
  })
  if (response.status === 429) throw new RpcHandlerError('RATE_LIMITED')
  if (!response.ok) throw new Error(await refusalOf(response))
  return isFile ? { url: URL.createObjectURL(await response.blob()) } : response.json()
}

/** Creates the handlers for an App's requests: for data from the service, and for output on the page. */
export function createHostBroker(
  release: InstalledRelease,
  { onRender, onToast, onConfirm, onNotification, onLostRequest, ...options }: HostBrokerOptions = {},
): RpcServer {
  const session = new AppDataSession(release, options)
  const hostHandlers: Record<HostMethod, RpcHandler> = {
    'ui.render': (payload) => {
      const view = parseRemoteView(read(viewSchema, payload).view)
      onRender?.(view)
      return null
    },
    'host.toast': (payload) => {
      const { messageKey } = read(messageSchema, payload)
      onToast?.(messageKey)
      return null
    },
    'host.confirm': async (payload) => {
      const { messageKey } = read(messageSchema, payload)
      return (await onConfirm?.(messageKey)) ?? false
    },
    'host.notification': async (payload) => {
      const notification = read(notificationSchema, payload)
      return (await onNotification?.(notification)) ?? 'unsupported'
    },
  }
  const dataHandlers = dataMethods.map((method): [string, RpcHandler] => [
    method,
    (payload, { signal }) => {
      // Throws for a faulty payload, which an App must not pass off as a lost connection.
      const route = hostDataRoute(method, payload)
      // A connection that is silent ends by the time limit of the request.
      signal.addEventListener('abort', () => signal.reason?.name === 'TimeoutError' && onLostRequest?.())
      return callData(session, route, method === 'asset.url', signal).catch((error) => {
        if (error instanceof TypeError) onLostRequest?.()
        throw error
      })
    },
  ])
  return new RpcServer({ ...Object.fromEntries(dataHandlers), ...hostHandlers })
}
