import { parseRpcEnvelope, type RpcEnvelope, type RpcError } from '../../contracts/apps/rpcEnvelope.ts'
import { MAX_MESSAGE_BYTES } from '../../contracts/apps/runtimeLimits.ts'
import { startDeadline } from '../sandbox/deadline.ts'

type ErrorCode = RpcError['code']

/** The messages that Apps get for errors. Handlers' own messages could contain data about the user. */
const errors: Record<ErrorCode, Omit<RpcError, 'code'>> = {
  CANCELLED: { message: 'The request was cancelled.' },
  DUPLICATE_REQUEST: { message: 'This request is already running.' },
  INTERNAL: { message: 'The host could not complete this request.' },
  METHOD_NOT_FOUND: { message: 'The requested capability is unavailable.' },
  RATE_LIMITED: { message: 'Too many host requests are already running.', retryable: true },
  TIMEOUT: { message: 'The host request timed out.', retryable: true },
}

/** Handlers throw it to respond with this code. */
export class RpcHandlerError extends Error {
  override readonly name = 'RpcHandlerError'
  readonly code: ErrorCode

  constructor(code: ErrorCode) {
    super(code)
    this.code = code
  }
}

interface RpcCall {
  requestId: string
  sessionId: string
  /** Aborts when the App cancels the request or on a timeout. */
  signal: AbortSignal
}

export type RpcHandler = (payload: unknown, call: RpcCall) => unknown

interface RpcServerOptions {
  timeoutMs?: number
  maxInFlight?: number
}

type Request = Extract<RpcEnvelope, { kind: 'request' }>
type Outcome = { ok: true; result: unknown } | { ok: false; error: RpcError }

const failure = (code: ErrorCode): Outcome => ({ ok: false, error: { code, ...errors[code] } })

const isWithin = (value: number, most: number) => Number.isInteger(value) && value >= 1 && value <= most

/** Handles the requests of Apps, with exactly one response for each. */
export class RpcServer {
  readonly #handlers: ReadonlyMap<string, RpcHandler>
  readonly #timeoutMs: number
  readonly #maxInFlight: number
  readonly #inFlight = new Map<string, AbortController>()

  constructor(
    handlers: Readonly<Record<string, RpcHandler>> = {},
    { timeoutMs = 15_000, maxInFlight = 32 }: RpcServerOptions = {},
  ) {
    if (!isWithin(timeoutMs, 60_000)) {
      throw new Error('RPC timeout must be between 1 and 60000 milliseconds')
    }
    if (!isWithin(maxInFlight, 256)) throw new Error('RPC maxInFlight must be between 1 and 256')
    this.#handlers = new Map(Object.entries(handlers))
    this.#timeoutMs = timeoutMs
    this.#maxInFlight = maxInFlight
  }

  get inFlightCount() {
    return this.#inFlight.size
  }

  /** Returns the response to a request, or undefined for other messages. Rejects for invalid messages. */
  async handle(message: unknown): Promise<RpcEnvelope | undefined> {
    const envelope = parseRpcEnvelope(message)
    if (envelope.kind === 'cancel') {
      const reason = new DOMException(envelope.reason ?? 'Cancelled', 'AbortError')
      this.#inFlight.get(keyOf(envelope))?.abort(reason)
    }
    if (envelope.kind !== 'request') return undefined

    const { protocol, sessionId, requestId } = envelope
    const respond = (outcome: Outcome) =>
      parseRpcEnvelope({ protocol, kind: 'response', sessionId, requestId, ...outcome }, MAX_MESSAGE_BYTES)
    const outcome = await this.#answer(envelope)
    try {
      return respond(outcome)
    } catch {
      // The response is too large. Sending it would end the App, which couldn't know that.
      return respond(failure('INTERNAL'))
    }
  }

  async #answer(request: Request): Promise<Outcome> {
    const key = keyOf(request)
    const handler = this.#handlers.get(request.method)
    if (this.#inFlight.has(key)) return failure('DUPLICATE_REQUEST')
    if (!handler) return failure('METHOD_NOT_FOUND')
    if (this.#inFlight.size >= this.#maxInFlight) return failure('RATE_LIMITED')

    const controller = new AbortController()
    const { signal } = controller
    this.#inFlight.set(key, controller)
    const stopTimer = startDeadline(this.#timeoutMs, () =>
      controller.abort(new DOMException('Timeout', 'TimeoutError')),
    )
    const aborted = new Promise<never>((_, reject) => {
      signal.addEventListener('abort', () => reject(signal.reason), { once: true })
    })
    const run = async () => handler(request.payload, { ...request, signal })
    try {
      const result = await Promise.race([run(), aborted])
      return signal.aborted ? failure(codeOf(signal)) : { ok: true, result }
    } catch (error) {
      if (signal.aborted) return failure(codeOf(signal))
      const isLimited = error instanceof RpcHandlerError && error.code === 'RATE_LIMITED'
      return failure(isLimited ? 'RATE_LIMITED' : 'INTERNAL')
    } finally {
      stopTimer()
      this.#inFlight.delete(key)
    }
  }
}

/** Includes the session, because request ids are only unique within one. */
const keyOf = ({ sessionId, requestId }: { sessionId: string; requestId: string }) =>
  `${sessionId}:${requestId}`

const codeOf = ({ reason }: AbortSignal): ErrorCode =>
  reason instanceof DOMException && reason.name === 'TimeoutError' ? 'TIMEOUT' : 'CANCELLED'
