import type { AgentEvent, AgentEventOf, DurableAgentEvent } from '../../contracts/agents/agentEvent.ts'
import { randomUuid } from '../../platform/randomUuid.ts'

type Snapshot = AgentEventOf<'assistant.text.snapshot'>

/** Collects streamed texts without a snapshot. Only snapshots are stored, so a stopped run would lose these texts. */
export class UnfinishedTexts {
  readonly #texts = new Map<string, { text: string; last: AgentEventOf<'assistant.text.delta'> | Snapshot }>()

  hear(event: AgentEvent) {
    if (event.type === 'assistant.text.snapshot') {
      this.#texts.set(event.itemId, { text: event.payload.text, last: event })
    } else if (event.type === 'assistant.text.delta') {
      const text = (this.#texts.get(event.itemId)?.text ?? '') + event.payload.delta
      this.#texts.set(event.itemId, { text, last: event })
    }
  }

  /** Returns snapshots of the collected texts, numbered after `lastSequence`. Each text is returned once. */
  take(lastSequence: number): DurableAgentEvent[] {
    const snapshots: Snapshot[] = []
    for (const { text, last } of this.#texts.values()) {
      if (last.type === 'assistant.text.snapshot') continue
      const { protocolVersion, conversationId, turnId, executorEpoch, itemId, visibility, payload } = last
      snapshots.push({
        ...{ protocolVersion, conversationId, turnId, executorEpoch, itemId, visibility },
        eventId: randomUuid(),
        createdAt: new Date().toISOString(),
        sequence: lastSequence + 1 + snapshots.length,
        delivery: 'durable',
        type: 'assistant.text.snapshot',
        payload: { text, final: false, phase: payload.phase },
      })
    }
    for (const snapshot of snapshots) this.hear(snapshot)
    return snapshots
  }
}
