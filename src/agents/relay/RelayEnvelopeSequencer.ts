import {
  type EnvelopeBody,
  parseAgentEnvelope,
  type RelayEnvelope,
  type RelayFrame,
} from '../../contracts/agents/relayEnvelope.ts'
import { randomUuid } from '../../platform/randomUuid.ts'

const lifetimeMs = 120_000

/** Numbers the messages of a connection. */
export class RelayEnvelopeSequencer {
  readonly sessionId: string
  #sent = 0
  #received = 0

  constructor(sessionId: string) {
    this.sessionId = sessionId
  }

  accept(frame: RelayFrame) {
    if ('transportSequence' in frame) this.#received = Math.max(this.#received, frame.transportSequence)
  }

  envelope(body: EnvelopeBody, now = Date.now()): RelayEnvelope {
    this.#sent++
    return parseAgentEnvelope({
      protocolVersion: 1,
      messageId: randomUuid(),
      correlationId: randomUuid(),
      sessionId: this.sessionId,
      transportSequence: this.#sent,
      ackSequence: this.#received,
      createdAt: new Date(now).toISOString(),
      expiresAt: new Date(now + lifetimeMs).toISOString(),
      ...body,
    })
  }
}
