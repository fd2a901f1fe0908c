import {
  type DevAck,
  type DevDiagnostic,
  type DevHello,
  type DevSnapshot,
  type DevStatus,
  parseDevMessage,
} from '../../../contracts/apps/development/devMessages.ts'
import { DEV_PROTOCOL } from '../../../contracts/apps/development/devSession.ts'
import { DevSnapshotManager, type DevSnapshotManagerOptions } from './DevSnapshotManager.ts'
import type { DevPairing } from './pairing.ts'
import { computePermissionExpansion, type PermissionExpansion } from './permissionExpansion.ts'

export interface DevConnectionState {
  status: 'idle' | 'connecting' | 'paired' | 'building' | 'ready' | 'failed' | 'disconnected'
  diagnostics: readonly DevDiagnostic[]
  /** The running build. */
  active?: DevSnapshot
  /** A build that needs more permissions than the running one, and waits for the developer's consent. */
  pending?: DevSnapshot
  permissionExpansion?: PermissionExpansion
}

interface DevConnectionOptions extends Pick<DevSnapshotManagerOptions, 'activate'> {
  pairing: DevPairing
  onState: (state: DevConnectionState) => void
}

/** Milliseconds. */
const reconnectDelay = 750

const target = 'web'
const kept = 'Quenzo kept the last valid development snapshot.'

const problem = (code: string, message: string): DevDiagnostic[] => [{ severity: 'error', code, message }]

const transportProblem = () => problem('TRANSPORT_ERROR', 'The local developer connection failed.')

/** Only includes error codes. Other messages are internal and don't help the developer. */
function describeActivationError(error: unknown): string {
  const code = error instanceof Error && /^[A-Z][A-Z\d_]{2,80}$/.test(error.message) ? error.message : ''
  return code ? `Sandbox activation failed (${code}).` : 'Sandbox activation failed.'
}

/** The connection to an App under development. Reconnects until `disconnect` is called. */
export class DevConnection {
  readonly #options: DevConnectionOptions
  readonly #manager: DevSnapshotManager
  #state: DevConnectionState = { status: 'idle', diagnostics: [] }
  #socket: WebSocket | undefined
  #timer: ReturnType<typeof setTimeout> | undefined
  #isClosedByUser = false
  #activationMessage = 'Sandbox activation failed.'

  constructor(options: DevConnectionOptions) {
    this.#options = options
    const { sessionId, appId } = options.pairing
    this.#manager = new DevSnapshotManager({
      sessionId,
      appId,
      target,
      activate: options.activate,
      onActivationError: (error) => {
        this.#activationMessage = describeActivationError(error)
      },
    })
  }

  get state(): DevConnectionState {
    return this.#state
  }

  connect() {
    this.#isClosedByUser = false
    this.#open()
  }

  /** Runs the pending build after the developer's consent. */
  async confirmPermissionExpansion() {
    const { pendingSnapshot: snapshot } = this.#manager
    const socket = this.#socket
    if (!snapshot || !socket) return
    const ack = await this.#manager.confirmPending(snapshot.sequence)
    this.#send(socket, ack)
    if (socket !== this.#socket || ack.reason === 'stale') return
    if (ack.accepted) return this.#change({ status: 'ready', diagnostics: [], active: snapshot })
    const { active } = this.#state
    this.#change({ status: 'failed', diagnostics: this.#activationProblem(), active })
  }

  /** Closes the connection without reconnecting, and ends the running build. */
  async disconnect() {
    this.#isClosedByUser = true
    clearTimeout(this.#timer)
    const socket = this.#socket
    this.#socket = undefined
    socket?.close(1000, 'user disconnected')
    await this.#manager.dispose()
    this.#change({ status: 'disconnected', diagnostics: [] })
  }

  #change(state: DevConnectionState) {
    this.#state = state
    this.#options.onState(state)
  }

  #activationProblem = () => problem('ACTIVATION_FAILED', `${this.#activationMessage} ${kept}`)

  #open() {
    if (this.#socket) return
    const { transport, appId, pairingToken } = this.#options.pairing
    this.#change({ status: 'connecting', diagnostics: [] })
    let socket: WebSocket
    try {
      socket = new WebSocket(transport)
    } catch {
      // The browser blocks this URL, for example its port. Reconnecting would fail again.
      return this.#change({ status: 'failed', diagnostics: transportProblem() })
    }
    this.#socket = socket
    socket.addEventListener('open', () =>
      this.#send(socket, { protocol: DEV_PROTOCOL, kind: 'hello', role: 'host', appId, pairingToken }),
    )
    socket.addEventListener('message', ({ data }) => void this.#receive(socket, data))
    socket.addEventListener('error', () => {
      if (socket !== this.#socket) return
      this.#change({ ...this.#state, status: 'failed', diagnostics: transportProblem() })
    })
    socket.addEventListener('close', () => this.#reconnect(socket))
  }

  #reconnect(closed: WebSocket) {
    if (closed !== this.#socket) return
    this.#socket = undefined
    this.#manager.dispose('dev-transport-closed').catch(() => undefined)
    if (this.#isClosedByUser) return
    this.#change({ status: 'disconnected', diagnostics: [] })
    this.#timer = setTimeout(() => this.#open(), reconnectDelay)
  }

  #send(socket: WebSocket, message: DevAck | DevHello) {
    if (socket.readyState === WebSocket.OPEN) socket.send(JSON.stringify(message))
  }

  async #receive(socket: WebSocket, data: unknown) {
    const message = readMessage(data)
    if (socket !== this.#socket || message?.sessionId !== this.#options.pairing.sessionId) return
    if (message.kind === 'status') this.#receiveStatus(message)
    if (message.kind !== 'snapshot') return
    const ack = await this.#manager.accept(message)
    this.#send(socket, ack)
    // Ignore the result if the connection has closed meanwhile.
    if (socket === this.#socket) this.#showDecision(message, ack)
  }

  #receiveStatus({ status, diagnostics }: DevStatus) {
    const { active, pending, permissionExpansion } = this.#state
    const builds = { active, pending, permissionExpansion }
    if (status === 'paired') this.#change({ ...this.#state, status: 'paired' })
    if (status === 'build-started') this.#change({ ...builds, status: 'building', diagnostics: [] })
    if (status === 'build-failed') this.#change({ ...builds, status: 'failed', diagnostics })
  }

  #showDecision(snapshot: DevSnapshot, { reason }: DevAck) {
    if (reason === 'accepted') this.#change({ status: 'ready', diagnostics: [], active: snapshot })
    if (reason === 'permission-review') {
      const { activeSnapshot } = this.#manager
      const permissionExpansion = computePermissionExpansion(
        activeSnapshot?.manifest,
        snapshot.manifest,
        target,
      )
      this.#change({ ...this.#state, status: 'paired', pending: snapshot, permissionExpansion })
    }
    if (reason === 'activation-failed') {
      this.#change({ ...this.#state, status: 'failed', diagnostics: this.#activationProblem() })
    }
    if (reason === 'invalid') {
      const text = `The development snapshot did not pass validation. ${kept}`
      this.#change({ ...this.#state, status: 'failed', diagnostics: problem('INVALID', text) })
    }
  }
}

/** Ignores invalid messages: another program may be listening on this port. */
function readMessage(data: unknown) {
  try {
    return parseDevMessage(typeof data === 'string' ? data : '')
  } catch {
    return undefined
  }
}
