import type { AgentEvent } from '../../contracts/agents/agentEvent.ts'
import { mostBatchedEvents } from '../../contracts/agents/relayEnvelope.ts'

/** Stores a turn's events in order, in batches. */
export class AgentEventAppendQueue {
  readonly #store: (events: readonly AgentEvent[]) => Promise<unknown>
  #waiting: AgentEvent[] = []
  #sending: Promise<void> | undefined
  #failure: { error: unknown } | undefined

  /** If `store` rejects, the queue drops all further events, as the log would have a gap. */
  constructor(store: (events: readonly AgentEvent[]) => Promise<unknown>) {
    this.#store = store
  }

  enqueue(event: AgentEvent) {
    if (this.#failure) return
    this.#waiting.push(event)
    this.#sending ??= this.#send()
  }

  async #send() {
    try {
      while (this.#waiting.length > 0) {
        const events = this.#waiting.slice(0, mostBatchedEvents)
        await this.#store(events)
        this.#waiting.splice(0, events.length)
      }
    } catch (error) {
      this.#failure = { error }
      this.#waiting = []
    } finally {
      this.#sending = undefined
    }
  }

  /** Resolves once all events are stored. */
  async drain() {
    await this.#sending
    if (this.#failure) throw this.#failure.error
  }
}
