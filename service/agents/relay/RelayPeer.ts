import { randomUUID } from 'node:crypto'
import type { WebSocket } from 'ws'
import {
  type EnvelopeBody,
  mostBatchedEvents,
  mostFrameBytes,
  parseAgentEnvelope,
  type RelayEnvelope,
} from '../../../src/contracts/agents/relayEnvelope.ts'
import type { AgentErrorCode } from '../../../src/contracts/agents/vocabulary.ts'
import type { RelayClaims } from './RelayTickets.ts'

export type BatchedEvent = Extract<RelayEnvelope, { kind: 'event.batch' }>['payload']['events'][number]

const envelopeLifeMs = 120_000

/** Bytes that may wait for a connection that doesn't read. */
const mostWaiting = 50_000_000

const now = () => new Date().toISOString()

/** One connection. Each has its own numbers, so what goes through the relay is numbered anew. */
export class RelayPeer {
  readonly claims: RelayClaims
  readonly #socket: WebSocket
  #sent = 0
  #received = 0
  /** Durable events that it has, for it takes each one once. */
  #passed = new Set<string>()
  /** Settles when the last envelope has left this machine. */
  taken: Promise<unknown> = Promise.resolve()
  /** Whether it has answered since the last ping. */
  isAlive = true

  constructor(socket: WebSocket, claims: RelayClaims) {
    this.#socket = socket
    this.claims = claims
    socket.on('pong', () => {
      this.isAlive = true
    })
  }

  received({ transportSequence }: RelayEnvelope) {
    this.#received = Math.max(this.#received, transportSequence)
  }

  /** Throws if the other side would refuse the envelope. */
  send(body: EnvelopeBody) {
    const envelope = parseAgentEnvelope({
      ...body,
      protocolVersion: 1,
      messageId: randomUUID(),
      correlationId: randomUUID(),
      sessionId: this.claims.sessionId,
      transportSequence: this.#sent + 1,
      ackSequence: this.#received,
      createdAt: now(),
      expiresAt: new Date(Date.now() + envelopeLifeMs).toISOString(),
    })
    const text = JSON.stringify(envelope)
    if (Buffer.byteLength(text) > mostFrameBytes) throw new Error('agent envelope exceeds byte limit')
    if (this.#socket.bufferedAmount > mostWaiting) return this.terminate()
    this.#sent++
    this.taken = new Promise((resolve) => this.#socket.send(text, resolve))
  }

  sendState(deviceOnline: boolean) {
    const mode = this.claims.role === 'controller' && { controllerMode: 'active' }
    this.#say({ kind: 'relay.state', deviceOnline, ...mode })
  }

  sendError(code: AgentErrorCode, message: string) {
    this.#say({ kind: 'relay.error', errorId: randomUUID(), code, message, retryable: false })
  }

  #say(message: object) {
    this.#socket.send(JSON.stringify({ protocolVersion: 1, ...message, createdAt: now() }))
  }

  /** Sends the events of one turn that it doesn't have yet. */
  sendEvents(events: readonly BatchedEvent[]) {
    const fresh = events.filter((event) => event.delivery === 'transient' || !this.#passed.has(event.eventId))
    for (const event of fresh) if (event.delivery === 'durable') this.#passed.add(event.eventId)
    for (let from = 0; from < fresh.length; from += mostBatchedEvents) {
      this.#sendBatch(fresh.slice(from, from + mostBatchedEvents))
    }
  }

  /**
   * Call it when the other side asks for events again: a page drops those of conversations that are not open. Returns
   * whether it still waits for them: it may have left, or have asked once more.
   */
  forgetEvents(): () => boolean {
    const passed = new Set<string>()
    this.#passed = passed
    return () => this.#passed === passed && this.#socket.readyState === this.#socket.OPEN
  }

  /** Halves a batch that is too large. One event that is too large alone is left out: the stored answer has it. */
  #sendBatch(events: readonly BatchedEvent[]) {
    const [first] = events
    if (!first) return
    const { conversationId, turnId, executorEpoch } = first
    try {
      const payload = { events: [...events] }
      this.send({ kind: 'event.batch', conversationId, turnId, executorEpoch, payload })
    } catch {
      if (events.length === 1) return
      const half = Math.ceil(events.length / 2)
      this.#sendBatch(events.slice(0, half))
      this.#sendBatch(events.slice(half))
    }
  }

  /** Ends the connection if it has not answered the last ping. */
  ping() {
    if (!this.isAlive) return this.#socket.terminate()
    this.isAlive = false
    this.#socket.ping()
  }

  close(code: number, reason: string) {
    this.#socket.close(code, reason)
  }

  terminate() {
    this.#socket.terminate()
  }
}
