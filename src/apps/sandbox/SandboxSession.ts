import { parseRpcEnvelope, type RpcEnvelope } from '../../contracts/apps/rpcEnvelope.ts'
import { MAX_MESSAGE_BYTES, RPC_PROTOCOL } from '../../contracts/apps/runtimeLimits.ts'
import { isObject } from '../../contracts/isObject.ts'
import type { RpcServer } from '../runtime/RpcServer.ts'
import { startDeadline } from './deadline.ts'
import { RateWindow } from './RateWindow.ts'
import { type FaultCode, faultCodes, RuntimeFault, RuntimeInvocationError } from './runtimeErrors.ts'
import type { SandboxEnvironment, SandboxFrame } from './SandboxEnvironment.ts'

/** Milliseconds. */
const invocationDeadline = 15_000

export type AppEvent = Extract<RpcEnvelope, { kind: 'event' }>
type AppResponse = Extract<RpcEnvelope, { kind: 'response' }>

interface PendingCall {
  resolve: (result: unknown) => void
  reject: (error: unknown) => void
  /** Clears the timer and the abort listener. */
  release: () => void
}

interface SandboxSessionOptions {
  sessionId: string
  environment: SandboxEnvironment
  frame: SandboxFrame
  /** Handles the App's requests. */
  broker: RpcServer
}

export interface InvokeOptions {
  timeoutMs?: number
  signal?: AbortSignal
}

function checkDeadline(milliseconds: number, name: string) {
  if (!Number.isInteger(milliseconds) || milliseconds < 1 || milliseconds > 60_000) {
    throw new Error(`Runtime ${name} timeout must be between 1 and 60000 milliseconds`)
  }
}

/** The page's connection to a running App. Any fault ends it. */
export class SandboxSession {
  readonly #options: SandboxSessionOptions
  readonly #stopListening: () => void
  readonly #pending = new Map<string, PendingCall>()
  readonly #faultListeners = new Set<(fault: RuntimeFault) => void>()
  readonly #eventListeners = new Set<(event: AppEvent) => void>()
  readonly #rate = new RateWindow()
  #isDisposed = false
  #starting: PendingCall | undefined
  /** The App's program, until it is sent to the frame. */
  #bundle: string | undefined
  #progress: 'waiting' | 'sent' | 'started' = 'waiting'

  constructor(options: SandboxSessionOptions) {
    this.#options = options
    this.#stopListening = options.environment.listen((event) => this.#receive(event))
  }

  /** Resolves when the App's worker is running. */
  async start(bundle: string, timeoutMs = 10_000, signal?: AbortSignal): Promise<void> {
    checkDeadline(timeoutMs, 'start')
    const cancel = () => {
      this.#settleStart()?.reject(signal?.reason ?? new DOMException('Cancelled', 'AbortError'))
      this.dispose('activation-cancelled')
    }
    const { promise, call } = this.#expect(timeoutMs, 'START_TIMEOUT', cancel, signal)
    this.#starting = call
    this.#bundle = bundle
    if (signal?.aborted) cancel()
    if (!this.#isDisposed) this.#options.frame.mount()
    await promise
  }

  /** Runs a command of the App. A timeout ends the App. */
  async invoke(payload: unknown, { timeoutMs = invocationDeadline, signal }: InvokeOptions = {}) {
    if (this.#isDisposed) throw new RuntimeInvocationError('RUNTIME_DISPOSED')
    checkDeadline(timeoutMs, 'invocation')
    const requestId = this.#options.environment.randomId()
    const request = this.#envelope({ kind: 'request', requestId, method: 'command.invoke', payload })
    if (signal?.aborted) throw new RuntimeInvocationError('CANCELLED')

    const cancel = () => {
      this.#settle(requestId)?.reject(new RuntimeInvocationError('CANCELLED'))
      this.#post(this.#envelope({ kind: 'cancel', requestId, reason: 'cancelled' }))
    }
    const { promise, call } = this.#expect(timeoutMs, 'INVOCATION_TIMEOUT', cancel, signal)
    this.#pending.set(requestId, call)
    this.#post(request)
    return promise
  }

  /** Sends an event to the App. */
  emit(event: string, payload: unknown) {
    if (this.#isDisposed) throw new RuntimeInvocationError('RUNTIME_DISPOSED')
    this.#post(this.#envelope({ kind: 'event', event, payload }))
  }

  /** Returns a cleanup function. */
  onFault(listener: (fault: RuntimeFault) => void): () => void {
    this.#faultListeners.add(listener)
    return () => this.#faultListeners.delete(listener)
  }

  /** Returns a cleanup function. */
  onEvent(listener: (event: AppEvent) => void): () => void {
    this.#eventListeners.add(listener)
    return () => this.#eventListeners.delete(listener)
  }

  /** Ends the App. Rejects pending calls with the reason. */
  dispose(reason: string) {
    if (this.#isDisposed) return
    this.#settleStart()?.reject(new RuntimeInvocationError('CANCELLED', reason))
    try {
      const { sessionId } = this.#options
      this.#post({ protocol: RPC_PROTOCOL, kind: 'quenzo.bootstrap.dispose', sessionId })
    } catch {
      // The frame was never mounted.
    }
    this.#isDisposed = true
    this.#rejectPending(new RuntimeInvocationError('CANCELLED', reason))
    this.#stopListening()
    this.#options.frame.remove()
    this.#faultListeners.clear()
    this.#eventListeners.clear()
  }

  /** Waits for the App, and ends it if it takes too long. */
  #expect(timeoutMs: number, fault: FaultCode, cancel: () => void, signal?: AbortSignal) {
    const { promise, resolve, reject } = Promise.withResolvers<unknown>()
    const stopTimer = startDeadline(timeoutMs, () => this.#fault(fault))
    signal?.addEventListener('abort', cancel, { once: true })
    const release = () => {
      stopTimer()
      signal?.removeEventListener('abort', cancel)
    }
    const call: PendingCall = { resolve, reject, release }
    return { promise, call }
  }

  /** Builds and validates a message. The frame would end the App for an invalid or too large one. */
  #envelope(members: object): RpcEnvelope {
    const { sessionId } = this.#options
    return parseRpcEnvelope({ protocol: RPC_PROTOCOL, sessionId, ...members }, MAX_MESSAGE_BYTES)
  }

  /** Uses "*" because the frame has an opaque origin. Only this window receives the message. */
  #post(message: object) {
    if (!this.#isDisposed) this.#options.frame.window.postMessage(message, '*')
  }

  #receive({ source, origin, data }: Pick<MessageEvent, 'source' | 'origin' | 'data'>) {
    if (this.#isDisposed || origin !== 'null' || source !== this.#frameWindow()) return
    const envelope = this.#read(data)
    if (envelope?.kind !== 'event') return
    if (!this.#rate.accept()) return this.#fault('MESSAGE_RATE_EXCEEDED')
    if (envelope.event === 'runtime.ready') this.#sendBundle()
    if (envelope.event === 'runtime.started') this.#finishStart()
    if (envelope.event === 'runtime.error') this.#reportError(envelope.payload)
    if (envelope.event === 'runtime.message') this.#receiveFromApp(envelope.payload)
  }

  #frameWindow() {
    try {
      return this.#options.frame.window
    } catch {
      return undefined
    }
  }

  /** Parses a message. Returns undefined if it is not a valid one of this session. */
  #read(data: unknown): RpcEnvelope | undefined {
    try {
      const envelope = parseRpcEnvelope(data)
      return envelope.sessionId === this.#options.sessionId ? envelope : undefined
    } catch {
      return undefined
    }
  }

  #sendBundle() {
    if (this.#bundle === undefined) return
    const { sessionId } = this.#options
    const bundle = this.#bundle
    this.#bundle = undefined
    this.#progress = 'sent'
    this.#post({ protocol: RPC_PROTOCOL, kind: 'quenzo.bootstrap.start', sessionId, bundle })
  }

  #finishStart() {
    if (this.#progress !== 'sent') return this.#fault('PROTOCOL_VIOLATION')
    this.#progress = 'started'
    this.#settleStart()?.resolve(undefined)
  }

  #reportError(payload: unknown) {
    const code = isObject(payload) ? payload.code : undefined
    const reported: readonly FaultCode[] = faultCodes.filter(
      (name) =>
        name.startsWith('WORKER_') || name === 'INVALID_WORKER_MESSAGE' || name === 'MESSAGE_RATE_EXCEEDED',
    )
    this.#fault(reported.find((name) => name === code) ?? 'PROTOCOL_VIOLATION')
  }

  #receiveFromApp(message: unknown) {
    const envelope = this.#read(message)
    if (!envelope) return this.#fault('PROTOCOL_VIOLATION')
    if (envelope.kind === 'response') this.#receiveResponse(envelope)
    else if (envelope.kind === 'event') for (const listener of this.#eventListeners) listener(envelope)
    else {
      this.#options.broker.handle(envelope).then(
        (answer) => answer && this.#post(answer),
        () => this.#fault('PROTOCOL_VIOLATION'),
      )
    }
  }

  #receiveResponse(response: AppResponse) {
    const call = this.#settle(response.requestId)
    if (response.ok) call?.resolve(response.result)
    else call?.reject(new RuntimeInvocationError(response.error.code, response.error.message))
  }

  #settle(requestId: string): PendingCall | undefined {
    const call = this.#pending.get(requestId)
    this.#pending.delete(requestId)
    call?.release()
    return call
  }

  #settleStart(): PendingCall | undefined {
    const starting = this.#starting
    this.#starting = undefined
    starting?.release()
    return starting
  }

  #rejectPending(error: Error) {
    for (const requestId of [...this.#pending.keys()]) this.#settle(requestId)?.reject(error)
  }

  #fault(code: FaultCode) {
    if (this.#isDisposed) return
    const fault = new RuntimeFault(code)
    this.#settleStart()?.reject(fault)
    this.#rejectPending(fault)
    for (const listener of [...this.#faultListeners]) listener(fault)
    this.dispose('runtime-fault')
  }
}
