import type { RuntimeInvocation } from '../../contracts/apps/appContribution.ts'
import { RuntimeFault } from '../sandbox/runtimeErrors.ts'
import type { InvokeOptions } from '../sandbox/SandboxSession.ts'

export interface RuntimeSession {
  invoke(payload: unknown, options?: InvokeOptions): Promise<unknown>
  dispose(reason: string): void
  /** Returns a cleanup function. */
  onFault?(listener: (fault: RuntimeFault) => void): () => void
  emit?(event: string, payload: unknown): void
}

export interface RuntimeManagerOptions {
  /** Rejects if the invocation may no longer run. */
  assertRunnable: (invocation: RuntimeInvocation) => Promise<void>
  createSession: (invocation: RuntimeInvocation, options: { signal: AbortSignal }) => Promise<RuntimeSession>
  /** Called once for each runtime that has failed. */
  reportFailure?: (installationId: string, code: string) => void
  /** How long `emit` relies on the last authorization check. */
  authorizationCacheMs?: number
  now?: () => number
}

/** The runtime of an installation. Added to the map before its session exists. */
interface Entry {
  invocation: RuntimeInvocation
  activation: AbortController
  ready: Promise<RuntimeSession>
  session?: RuntimeSession
  stopFaults?: () => void
  isReported: boolean
  authorizedAt: number
  /** The last event being sent. The next one waits for it. */
  sending: Promise<unknown>
}

/** Runs at most one App per installation, and ends it when it is no longer authorized. */
export class RuntimeManager {
  readonly #options: RuntimeManagerOptions
  readonly #now: () => number
  readonly #entries = new Map<string, Entry>()

  constructor(options: RuntimeManagerOptions) {
    this.#options = options
    this.#now = options.now ?? Date.now
  }

  get activeCount() {
    return this.#entries.size
  }

  /** Runs a command of an App. Starts the App if necessary. */
  async invoke(invocation: RuntimeInvocation, options?: InvokeOptions): Promise<unknown> {
    await this.#authorize(invocation)
    const { entry, session } = await this.#activate(invocation)
    try {
      return await session.invoke(invocation, options)
    } catch (error) {
      if (error instanceof RuntimeFault) this.#fail(entry, error.code)
      throw error
    }
  }

  /** Sends an event to a running App. Resolves to false if it is no longer running. */
  async emit(installationId: string, releaseId: string, event: string, payload: unknown): Promise<boolean> {
    const entry = this.#entries.get(installationId)
    if (!entry || entry.invocation.releaseId !== releaseId) return false
    // In order: the authorization check needs the network, and a later event could overtake an earlier one.
    const sending = entry.sending.then(() => this.#deliver(entry, event, payload))
    entry.sending = sending.catch(() => undefined)
    return sending
  }

  disposeInstallation(installationId: string, reason = 'installation-unavailable') {
    const entry = this.#entries.get(installationId)
    if (entry) this.#end(entry, reason)
  }

  /** Ends the runtimes of Apps that were removed or updated. */
  syncInstallations(installations: readonly Pick<RuntimeInvocation, 'installationId' | 'releaseId'>[]) {
    for (const entry of [...this.#entries.values()]) {
      const { installationId, releaseId } = entry.invocation
      const installed = installations.find((other) => other.installationId === installationId)
      if (!installed) this.#end(entry, 'installation-unavailable')
      else if (installed.releaseId !== releaseId) this.#end(entry, 'release-replaced')
    }
  }

  revokeRelease(releaseId: string) {
    for (const entry of [...this.#entries.values()]) {
      if (entry.invocation.releaseId === releaseId) this.#end(entry, 'release-revoked')
    }
  }

  disposeAll(reason = 'host-disposed') {
    for (const entry of [...this.#entries.values()]) this.#end(entry, reason)
  }

  #isCurrent(entry: Entry) {
    return this.#entries.get(entry.invocation.installationId) === entry
  }

  async #authorize(invocation: RuntimeInvocation) {
    try {
      await this.#options.assertRunnable(invocation)
    } catch (error) {
      this.disposeInstallation(invocation.installationId, 'authorization-changed')
      throw error
    }
  }

  async #deliver(entry: Entry, event: string, payload: unknown): Promise<boolean> {
    const session = await entry.ready
    if (!this.#isCurrent(entry)) return false
    const { authorizationCacheMs = 0 } = this.#options
    if (this.#now() - entry.authorizedAt >= authorizationCacheMs) {
      await this.#authorize(entry.invocation)
      entry.authorizedAt = this.#now()
    }
    if (!this.#isCurrent(entry) || !session.emit) return false
    session.emit(event, payload)
    return true
  }

  async #activate(invocation: RuntimeInvocation) {
    const { installationId, releaseId } = invocation
    const running = this.#entries.get(installationId)
    if (running?.invocation.releaseId === releaseId) return { entry: running, session: await running.ready }
    if (running) this.#end(running, 'release-replaced')

    const activation = new AbortController()
    const entry: Entry = {
      invocation,
      activation,
      // Starts in a microtask, when the entry is in the map.
      ready: Promise.resolve().then(() => this.#start(entry)),
      isReported: false,
      authorizedAt: 0,
      sending: Promise.resolve(),
    }
    this.#entries.set(installationId, entry)
    try {
      return { entry, session: await entry.ready }
    } catch (error) {
      if (this.#isCurrent(entry)) this.#entries.delete(installationId)
      if (error instanceof RuntimeFault) this.#report(entry, error.code)
      throw error
    }
  }

  async #start(entry: Entry): Promise<RuntimeSession> {
    const { invocation, activation } = entry
    const session = await this.#options.createSession(invocation, { signal: activation.signal })
    entry.session = session
    entry.stopFaults = session.onFault?.(({ code }) => this.#fail(entry, code))
    const abandon = (reason: string) => {
      entry.stopFaults?.()
      session.dispose(reason)
    }
    try {
      await this.#options.assertRunnable(invocation)
      entry.authorizedAt = this.#now()
    } catch (error) {
      abandon('authorization-changed')
      throw error
    }
    if (!this.#isCurrent(entry)) {
      abandon('activation-superseded')
      throw new Error('Runtime activation was superseded')
    }
    return session
  }

  /** Reports a fault once, although both the listener and the running call receive it. */
  #fail(entry: Entry, code: string) {
    if (!this.#isCurrent(entry) || entry.isReported) return
    this.#entries.delete(entry.invocation.installationId)
    entry.stopFaults?.()
    entry.session?.dispose('runtime-fault')
    this.#report(entry, code)
  }

  #report(entry: Entry, code: string) {
    if (entry.isReported) return
    entry.isReported = true
    this.#options.reportFailure?.(entry.invocation.installationId, code)
  }

  #end(entry: Entry, reason: string) {
    if (this.#isCurrent(entry)) this.#entries.delete(entry.invocation.installationId)
    entry.activation.abort(new DOMException(reason, 'AbortError'))
    entry.stopFaults?.()
    if (entry.session) entry.session.dispose(reason)
    else
      entry.ready.then(
        (session) => session.dispose(reason),
        () => undefined,
      )
  }
}
