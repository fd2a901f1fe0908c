import type { RuntimeInvocation } from '../../src/contracts/apps/appContribution.ts'
import type { RemoteViewEvent } from '../../src/contracts/apps/remoteView/remoteView.ts'
import type { RpcEnvelope } from '../../src/contracts/apps/rpcEnvelope.ts'
import { atIntervals } from './atIntervals.ts'
import { newId } from './newId.ts'
import { type AppNode, type Handlers, toRemoteNode } from './nodes.ts'

/** The host has refused a request. The code says why. */
export class HostError extends Error {
  readonly code: string

  constructor(code: string, message: string) {
    super(message)
    this.code = code
  }
}

export interface Entity<Data> {
  id: string
  data: Data
  version: number
  trashedAt: string | null
  createdAt: string
  updatedAt: string
}

interface Query {
  typeKey: string
  status?: 'active' | 'trashed' | 'all'
  filters?: { field: string; operator: 'eq' | 'in' | 'lt' | 'lte' | 'gt' | 'gte'; value: unknown }[]
  sort?: { field: string; direction: 'asc' | 'desc' }
  cursor?: string
  limit?: number
}

type Values = Record<string, string | number>

/** What a running App can do. */
export interface App {
  /** The language of the texts. */
  locale: string
  /** The record that the user has opened the App for, for example from the search. */
  launchEntityId?: string
  /** A text in the user's language. */
  t: (key: string, values?: Values) => string
  /** Draws the page anew. */
  render: (root: AppNode) => Promise<void>
  /** Asks the host for anything that it offers. */
  ask: <Answer>(method: string, payload: object) => Promise<Answer>
  /** Sent again with the same key, as its answer was lost, a record is there once. */
  create: <Data>(typeKey: string, data: Data, idempotencyKey?: string) => Promise<Entity<Data>>
  query: <Data>(query: Query) => Promise<{ items: Entity<Data>[]; nextCursor: string | null }>
  update: <Data>(entity: Pick<Entity<Data>, 'id' | 'version'>, data: Data) => Promise<Entity<Data>>
  trash: (entity: Pick<Entity<unknown>, 'id' | 'version'>) => Promise<Entity<unknown>>
  /** Reads a setting of the App. Undefined if it was never kept. */
  setting: <Value>(key: string) => Promise<Value | undefined>
  /** Keeps a setting of the App. */
  keep: (key: string, value: unknown) => Promise<void>
  /** Both take the key of a text. */
  toast: (messageKey: string) => Promise<void>
  confirm: (messageKey: string) => Promise<boolean>
}

type Commands = Record<string, (app: App, invocation: RuntimeInvocation) => unknown>

interface Activation {
  locale: string
  messages: Record<string, string>
  launchEntityId?: string
}

interface Waiting {
  resolve: (result: never) => void
  reject: (error: unknown) => void
}

/** The host ends an App that sends more than 200 messages in ten seconds. */
const mostMessages = 150
const period = 10_000

/** The App's end of its conversation with the page. */
class HostConnection {
  readonly #sessionId: string
  readonly #waiting = new Map<string, Waiting>()
  #requests = 0
  /** When the last messages went or will go. */
  readonly #times: number[] = []

  constructor(sessionId: string) {
    this.#sessionId = sessionId
  }

  send(message: object) {
    const post = () => postMessage({ protocol: 1, sessionId: this.#sessionId, ...message })
    const now = Date.now()
    const before = this.#times.length < mostMessages ? undefined : this.#times.shift()
    const time = Math.max(now, (before ?? 0) + period)
    this.#times.push(time)
    if (time > now) setTimeout(post, time - now)
    else post()
  }

  ask<Answer>(method: string, payload: object): Promise<Answer> {
    const requestId = `request-${++this.#requests}`
    return new Promise((resolve, reject) => {
      this.#waiting.set(requestId, { resolve, reject })
      this.send({ kind: 'request', requestId, method, payload })
    })
  }

  settle(response: Extract<RpcEnvelope, { kind: 'response' }>) {
    const request = this.#waiting.get(response.requestId)
    this.#waiting.delete(response.requestId)
    if (response.ok) request?.resolve(response.result as never)
    else request?.reject(new HostError(response.error.code, response.error.message))
  }
}

/** How many pages may be drawn between a press and the moment when the App hears of it. */
const keptPages = 100

/** The handlers of the last pages by their revisions, the newest page last. */
type Pages = Map<number, Handlers>

function createApp(host: HostConnection, activation: Activation, pages: Pages): App {
  const { locale, messages, launchEntityId } = activation
  const ask: App['ask'] = (method, payload) => host.ask(method, payload)
  let revision = 0
  let page: AppNode | undefined
  const draw = atIntervals(100, async () => {
    if (!page) return
    const handlers: Handlers = new Map()
    pages.set(++revision, handlers)
    pages.delete(revision - keptPages)
    const view = { uiVersion: '1.0.0', tokenVersion: '1.0.0', viewId: 'app-page', revision }
    await ask('ui.render', { view: { ...view, root: toRemoteNode(page, handlers) } })
  })
  /** Views keep theirs in the same place. */
  const readSetting = (key: string) =>
    ask<{ value: never; version: number } | null>('state.get', { namespace: 'settings', key })
  /** Settles with the last setting: of two at once, the second would name a version that is gone. */
  let keeping: Promise<unknown> = Promise.resolve()
  async function replaceSetting(key: string, value: unknown) {
    const baseVersion = (await readSetting(key))?.version
    await ask('state.put', { namespace: 'settings', key, value, baseVersion })
  }
  return {
    locale,
    launchEntityId,
    t: (key, values = {}) =>
      (messages[key] ?? key).replace(/\{\{\s*(\w+)\s*\}\}/g, (whole, name) => String(values[name] ?? whole)),
    ask,
    render(root) {
      page = root
      return draw()
    },
    create: (typeKey, data, idempotencyKey = newId()) =>
      ask('entity.create', { typeKey, data, idempotencyKey }),
    query: (query) => ask('entity.query', query),
    update: ({ id, version }, data) => ask('entity.update', { id, data, baseVersion: version }),
    trash: ({ id, version }) => ask('entity.trash', { id, baseVersion: version }),
    setting: async (key) => (await readSetting(key))?.value,
    keep(key, value) {
      const kept = keeping.then(() => replaceSetting(key, value))
      keeping = kept.catch(() => {})
      return kept
    },
    toast: (messageKey) => ask('host.toast', { messageKey }),
    confirm: (messageKey) => ask('host.confirm', { messageKey }),
  }
}

const describe = (error: unknown) =>
  (error instanceof Error && error.message.slice(0, 240)) || 'The command has failed.'

/** Runs an App that draws its page with the host's controls. The manifest names its commands. */
export function runApp(commands: Commands) {
  const pages: Pages = new Map()
  let host: HostConnection | undefined
  let app: App | undefined

  async function answer({ requestId, payload }: Extract<RpcEnvelope, { kind: 'request' }>) {
    const invocation = payload as RuntimeInvocation
    const response = { kind: 'response', requestId }
    try {
      if (app) await commands[invocation.commandId ?? invocation.contributionId]?.(app, invocation)
      host?.send({ ...response, ok: true, result: null })
    } catch (error) {
      host?.send({ ...response, ok: false, error: { code: 'INTERNAL', message: describe(error) } })
    }
  }

  /** A press is for what people have read, if it is still there. What they type is for the field as it is by now. */
  async function handle({ eventId, name, revision, value }: RemoteViewEvent) {
    const current = [...pages.values()].at(-1)?.get(eventId)
    const handler = current && name === 'press' ? pages.get(revision)?.get(eventId) : current
    try {
      await handler?.(value)
    } catch (error) {
      // An error that nobody catches would end the App.
      host?.send({ kind: 'event', event: 'app.failed', payload: describe(error) })
    }
  }

  addEventListener('message', ({ data }: MessageEvent<RpcEnvelope>) => {
    if (data.kind === 'request') return void answer(data)
    if (data.kind === 'response') return host?.settle(data)
    if (data.kind !== 'event') return
    if (data.event === 'runtime.activate') {
      // Nobody tells an App its session before this message.
      host = new HostConnection(data.sessionId)
      app = createApp(host, data.payload as Activation, pages)
      host.send({ kind: 'event', event: 'runtime.activated', payload: null })
    }
    if (data.event === 'ui.event') void handle(data.payload as RemoteViewEvent)
  })
}
