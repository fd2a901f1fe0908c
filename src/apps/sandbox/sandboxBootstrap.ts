// The only script of an App's sandboxed frame: it runs the App as a worker and passes on its messages.
import {
  byteLength,
  MAX_BUNDLE_BYTES,
  MAX_MESSAGE_BYTES,
  RPC_PROTOCOL,
} from '../../contracts/apps/runtimeLimits.ts'
import { isObject } from '../../contracts/isObject.ts'
import { hasExactly, isRpcEnvelope } from './isRpcEnvelope.ts'
import { RateWindow } from './RateWindow.ts'

/** How long a ping may wait for its answer, the first one included. */
const STARTUP_HEARTBEAT_TIMEOUT_MS = 5000
const HEARTBEAT_INTERVAL_MS = 5000

/**
 * Runs in the worker before the App, and answers pings. It keeps its own `postMessage`, and its listener comes first, so
 * that the App neither sees nor forges them.
 */
const SUPERVISOR_SOURCE = `(() => {
  const post = self.postMessage.bind(self)
  const { keys } = Object
  self.addEventListener('message', (event) => {
    const ping = event.data
    if (typeof ping !== 'object' || ping === null || ping.kind !== 'quenzo.supervisor.ping') return
    if (typeof ping.nonce !== 'string' || keys(ping).length !== 2) return
    event.stopImmediatePropagation()
    post({ kind: 'quenzo.supervisor.pong', nonce: ping.nonce })
  })
})();
`

const metaContent = (name: string) =>
  document.querySelector<HTMLMetaElement>(`meta[name="${name}"]`)?.content ?? ''
const sessionId = metaContent('quenzo-extension-session')
const hostOrigin = metaContent('quenzo-host-origin')

let worker: Worker | undefined
let heartbeat: number | undefined
let isStarted = false
/** The ping that waits for its answer. */
let ping: { nonce: string; timer: number } | undefined
const rate = new RateWindow()

function tellHost(event: string, payload: unknown = null) {
  if (!sessionId || !hostOrigin) return
  window.parent.postMessage({ protocol: RPC_PROTOCOL, kind: 'event', sessionId, event, payload }, hostOrigin)
}

function forgetPing() {
  clearTimeout(ping?.timer)
  ping = undefined
}

function disposeWorker() {
  clearInterval(heartbeat)
  forgetPing()
  isStarted = false
  worker?.terminate()
  worker = undefined
}

function fail(code: string) {
  disposeWorker()
  tellHost('runtime.error', { code })
}

function sendPing() {
  if (!worker || ping) return
  const nonce = crypto.randomUUID()
  const timer = window.setTimeout(() => fail('WORKER_UNRESPONSIVE'), STARTUP_HEARTBEAT_TIMEOUT_MS)
  ping = { nonce, timer }
  worker.postMessage({ kind: 'quenzo.supervisor.ping', nonce })
}

const isPong = (data: unknown) =>
  ping !== undefined &&
  isObject(data) &&
  data.kind === 'quenzo.supervisor.pong' &&
  hasExactly(data, 'kind', 'nonce') &&
  data.nonce === ping.nonce

/** Whether a message can be written as JSON of limited length. */
function isSendable(data: unknown): boolean {
  try {
    const text = JSON.stringify(data)
    return text !== undefined && byteLength(text) <= MAX_MESSAGE_BYTES
  } catch {
    return false
  }
}

function onWorkerMessage({ data }: MessageEvent) {
  if (isPong(data)) {
    forgetPing()
    if (isStarted) return
    isStarted = true
    tellHost('runtime.started')
    heartbeat = window.setInterval(sendPing, HEARTBEAT_INTERVAL_MS)
  } else if (!rate.accept()) fail('MESSAGE_RATE_EXCEEDED')
  else if (isSendable(data) && isRpcEnvelope(data, sessionId)) tellHost('runtime.message', data)
  else fail('INVALID_WORKER_MESSAGE')
}

function startWorker(bundle: string) {
  if (byteLength(bundle) > MAX_BUNDLE_BYTES) return tellHost('runtime.error', { code: 'BUNDLE_TOO_LARGE' })
  const address = URL.createObjectURL(new Blob([SUPERVISOR_SOURCE, bundle], { type: 'text/javascript' }))
  const started = new Worker(address, { name: `quenzo-app-${sessionId}` })
  URL.revokeObjectURL(address)
  worker = started
  // What a worker has sent before its end can still arrive.
  started.addEventListener('message', (event) => worker === started && onWorkerMessage(event))
  started.addEventListener('error', () => worker === started && fail('WORKER_CRASHED'))
  sendPing()
}

window.addEventListener('message', ({ source, origin, data }) => {
  if (source !== window.parent || origin !== hostOrigin) return
  const isOwn = isObject(data) && data.protocol === RPC_PROTOCOL && data.sessionId === sessionId
  if (!isOwn) return
  const head = ['protocol', 'kind', 'sessionId']
  if (data.kind === 'quenzo.bootstrap.dispose' && hasExactly(data, ...head)) {
    disposeWorker()
    tellHost('runtime.disposed')
  } else if (worker && isRpcEnvelope(data, sessionId)) {
    if (isSendable(data)) worker.postMessage(data)
    else fail('INVALID_HOST_MESSAGE')
  } else if (!worker && data.kind === 'quenzo.bootstrap.start' && hasExactly(data, ...head, 'bundle')) {
    if (typeof data.bundle === 'string') startWorker(data.bundle)
  }
})
window.addEventListener('pagehide', disposeWorker, { once: true })
tellHost('runtime.ready')
