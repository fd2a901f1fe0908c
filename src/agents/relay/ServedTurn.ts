import type { AgentEvent, DurableAgentEvent } from '../../contracts/agents/agentEvent.ts'
import type { AgentBridge } from '../../contracts/agents/desktopBridge.ts'
import type { HarnessId } from '../../contracts/agents/harnesses.ts'
import type { EnvelopeBody, RelayEnvelope } from '../../contracts/agents/relayEnvelope.ts'
import { finalStatusOf } from '../../contracts/agents/vocabulary.ts'
import { randomUuid } from '../../platform/randomUuid.ts'
import { errorMessage } from '../../stores/state/CallState.ts'
import { apiClient } from '../../transport/apiClient.ts'
import { resolveApproval, withdrawApproval } from '../approvals/requestLocalApproval.tsx'
import { AgentEventAppendQueue } from '../runs/AgentEventAppendQueue.ts'
import { appendSoon } from '../runs/appendAgentEvents.ts'
import { OrderedAgentEventReceiver } from '../runs/OrderedAgentEventReceiver.ts'
import { markRunning } from '../runs/turnsOfPage.ts'
import { UnfinishedTexts } from '../runs/UnfinishedTexts.ts'

export type TurnStart = Extract<RelayEnvelope, { kind: 'turn.start' }>

interface ServedTurnOptions {
  bridge: AgentBridge
  start: TurnStart
  runtime: HarnessId
  sessionId: string
  /** Sends to the controlling devices. They read undelivered events from the stored record. */
  send: (body: EnvelopeBody) => void
}

const longestMessage = 4096

/** Builds the event for a turn that failed on this computer. */
export const failureOf = (
  { conversationId, turnId, executorEpoch }: TurnStart,
  errorCode: 'runtime_unavailable' | 'internal_error',
  error: unknown,
): DurableAgentEvent => ({
  protocolVersion: 1,
  eventId: randomUuid(),
  conversationId,
  turnId,
  executorEpoch,
  sequence: 1,
  createdAt: new Date().toISOString(),
  visibility: 'user',
  delivery: 'durable',
  type: 'turn.status',
  payload: {
    status: 'failed',
    errorCode,
    message: (errorMessage(error) || 'desktop Agent failed').slice(0, longestMessage),
  },
})

/** A turn that runs on this computer for another device. */
export class ServedTurn {
  readonly #options: ServedTurnOptions
  readonly #over = new AbortController()
  readonly #log: AgentEventAppendQueue
  readonly #texts = new UnfinishedTexts()
  readonly #resolved = new Set<string>()
  #sequence = 0
  #streamSequence = 0
  #isEndStored = false

  constructor(options: ServedTurnOptions) {
    this.#options = options
    const { turnId } = options.start
    this.#log = new AgentEventAppendQueue((events) => appendSoon(turnId, events))
  }

  cancel() {
    return this.#options.bridge.cancelAgentTurn(this.#options.sessionId)
  }

  async resolve(resolution: Extract<RelayEnvelope, { kind: 'approval.resolve' }>['payload']) {
    const { bridge, runtime, sessionId } = this.#options
    const { requestId } = resolution
    // Other runtimes are only approved on this computer. Phones repeat a decision until it is confirmed.
    if (runtime !== 'codex' || this.#resolved.has(requestId)) return
    this.#resolved.add(requestId)
    try {
      await bridge.resolveAgentApproval({ sessionId, resolution })
    } catch (error) {
      this.#resolved.delete(requestId)
      throw error
    }
  }

  /** Ends a turn that was cancelled before it started. */
  async abandon() {
    const { bridge, start, sessionId } = this.#options
    bridge.closeAgentSession(sessionId).catch(() => {})
    await apiClient.agentRun.interrupt.mutate({ turnId: start.turnId })
  }

  /** Never rejects. */
  async run() {
    const { bridge, start, sessionId } = this.#options
    const { conversationId, turnId, executorEpoch, payload } = start
    const receiver = new OrderedAgentEventReceiver((event) => {
      if (event.type === 'approval.requested') void this.#askHere(event)
      if (event.type === 'approval.resolved') withdrawApproval(event.payload.requestId)
      this.#forward(event).catch(() => this.cancel().catch(() => {}))
    })
    const stopListening = bridge.onAgentEvent((heard) => {
      if (heard.sessionId === sessionId && heard.event.turnId === turnId) receiver.receive(heard.event)
    })
    const markOver = markRunning({ sessionId, turnId })
    try {
      const turn = { sessionId, conversationId, turnId, executorEpoch, input: payload.input }
      const { terminalEvent } = await bridge.startAgentTurn(turn)
      await receiver.finish(terminalEvent)
      await this.#log.drain()
    } catch (error) {
      if (!this.#isEndStored) {
        await this.#forward(failureOf(start, 'internal_error', error)).catch(() =>
          apiClient.agentRun.interrupt.mutate({ turnId }).catch(() => {}),
        )
      }
    } finally {
      markOver()
      stopListening()
      this.#over.abort()
      bridge.closeAgentSession(sessionId).catch(() => {})
    }
  }

  /** Renumbers an event, stores it if it is durable, and sends it to the controlling devices. */
  async #forward(event: AgentEvent) {
    this.#texts.hear(event)
    if (finalStatusOf(event)) {
      for (const text of this.#texts.take(this.#sequence)) this.#forward(text).catch(() => {})
    }
    const numbered = this.#number(event)
    if (numbered.delivery === 'durable') this.#log.enqueue(numbered)
    const { conversationId, turnId, executorEpoch } = this.#options.start
    const payload = { events: [numbered] }
    this.#options.send({ kind: 'event.batch', conversationId, turnId, executorEpoch, payload })
    if (numbered.delivery === 'transient') return
    await this.#log.drain()
    if (finalStatusOf(numbered)) this.#isEndStored = true
  }

  #number(event: AgentEvent): AgentEvent {
    if (event.delivery === 'transient') {
      return { ...event, streamSequence: ++this.#streamSequence, afterDurableSequence: this.#sequence }
    }
    const numbered = { ...event, sequence: ++this.#sequence }
    // Only Codex accepts remote approvals, see `resolve`.
    if (numbered.type !== 'approval.requested' || this.#options.runtime === 'codex') return numbered
    return { ...numbered, payload: { ...numbered.payload, remoteApprovalAllowed: false } }
  }

  async #askHere(event: Extract<AgentEvent, { type: 'approval.requested' }>) {
    const { bridge, runtime, sessionId } = this.#options
    if (runtime === 'codex') return
    const { signal } = this.#over
    const resolution = await resolveApproval(event, { source: 'local', allowSession: false, signal })
    if (!resolution) return
    await bridge.resolveAgentApproval({ sessionId, resolution }).catch(() => {})
  }
}
