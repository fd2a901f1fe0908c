import {
  type EnvelopeBody,
  parseAgentRelayFrame,
  type RelayEnvelope,
  type RelayFrame,
} from '../../contracts/agents/relayEnvelope.ts'
import { toDeviceTime } from '../../transport/serviceTime.ts'
import { RelayEnvelopeSequencer } from './RelayEnvelopeSequencer.ts'
import { readRelayTicketExpiry } from './readRelayTicketExpiry.ts'

interface AgentRelayClientOptions {
  url: string
  ticket: string
  sessionId: string
  onMessage: (frame: RelayFrame) => unknown
  onClose: () => void
  /** False for computers, which may stay connected after the ticket has expired. */
  enforceTicketExpiry?: boolean
}

/** A single connection to the relay. Create a new client to reconnect. */
export class AgentRelayClient {
  readonly #options: AgentRelayClientOptions
  readonly #expiresAt: number
  readonly #sequencer: RelayEnvelopeSequencer
  #socket: WebSocket | undefined

  constructor(options: AgentRelayClientOptions) {
    this.#options = options
    const expiresAt = toDeviceTime(readRelayTicketExpiry(options.ticket))
    this.#expiresAt = options.enforceTicketExpiry === false ? Number.POSITIVE_INFINITY : expiresAt
    this.#sequencer = new RelayEnvelopeSequencer(options.sessionId)
  }

  get sessionId(): string {
    return this.#sequencer.sessionId
  }

  get isOpen(): boolean {
    return this.#socket?.readyState === WebSocket.OPEN && Date.now() < this.#expiresAt
  }

  async connect(timeoutMs = 10_000): Promise<void> {
    if (this.#socket) throw new Error('relay socket already connected')
    const { url, ticket, onClose } = this.#options
    const socket = new WebSocket(url, ['quenzo-agent-v1', `ticket.${ticket}`])
    this.#socket = socket
    socket.addEventListener('message', ({ data }) => void this.#receive(data))
    socket.addEventListener('close', () => {
      if (this.#socket === socket) this.#socket = undefined
      onClose()
    })
    await new Promise<void>((resolve, reject) => {
      const fail = (code: number, reason: string) => {
        clearTimeout(timer)
        this.close(code, reason)
        reject(new Error(reason))
      }
      const timer = setTimeout(() => fail(1000, 'relay connection timed out'), timeoutMs)
      socket.addEventListener('error', () => fail(1011, 'relay connection failed'))
      socket.addEventListener('open', () => {
        clearTimeout(timer)
        resolve()
      })
    })
  }

  async #receive(data: unknown) {
    if (typeof data !== 'string') return this.close(1003, 'binary relay frames are not supported')
    let frame: RelayFrame
    try {
      frame = parseAgentRelayFrame(data)
    } catch {
      return this.close(1007, 'invalid relay frame')
    }
    this.#sequencer.accept(frame)
    try {
      await this.#options.onMessage(frame)
    } catch (error) {
      console.error(error)
      this.close(1011, 'relay message handler failed')
    }
  }

  send(body: EnvelopeBody): RelayEnvelope {
    if (Date.now() >= this.#expiresAt) {
      this.close(4003, 'relay authorization expired')
      throw new Error('relay authorization expired')
    }
    if (this.#socket?.readyState !== WebSocket.OPEN) throw new Error('relay socket is not connected')
    const envelope = this.#sequencer.envelope(body)
    this.#socket.send(JSON.stringify(envelope))
    return envelope
  }

  close(code = 1000, reason = 'client closed') {
    const socket = this.#socket
    this.#socket = undefined
    // `close` throws for codes other than 1000 and 3000 to 4999.
    socket?.close(code === 1000 || code >= 3000 ? code : 3000 + (code % 1000), reason)
  }

  /** Confirms that a message was handled. */
  acknowledge(frame: RelayFrame) {
    if (frame.kind === 'ack' || !('transportSequence' in frame) || !this.isOpen) return
    const { sessionId, transportSequence } = frame
    const payload = { acknowledgedSessionId: sessionId, acceptedThrough: transportSequence }
    this.send({ kind: 'ack', payload })
  }
}
