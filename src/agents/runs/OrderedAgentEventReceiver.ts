import type { AgentEvent, DurableAgentEvent } from '../../contracts/agents/agentEvent.ts'

/** How long to wait for missing events after the end of a turn, in milliseconds. */
const patience = 10_000

/** Delivers each event of a turn once, and durable events in order. */
export class OrderedAgentEventReceiver {
  readonly #consume: (event: AgentEvent) => void
  /** The sequence number of the last delivered event. */
  #through = 0
  readonly #pending = new Map<number, DurableAgentEvent>()
  readonly #seen = new Set<string>()
  #changed: (() => void) | undefined

  constructor(consume: (event: AgentEvent) => void) {
    this.#consume = consume
  }

  receive(event: AgentEvent) {
    if (this.#seen.has(event.eventId)) return
    this.#seen.add(event.eventId)
    if (event.delivery === 'transient') return this.#consume(event)
    if (event.sequence <= this.#through) return
    this.#pending.set(event.sequence, event)
    for (let next = this.#takeNext(); next; next = this.#takeNext()) this.#consume(next)
    this.#changed?.()
  }

  #takeNext(): DurableAgentEvent | undefined {
    const next = this.#pending.get(this.#through + 1)
    if (next) {
      this.#through++
      this.#pending.delete(this.#through)
    }
    return next
  }

  /** Resolves when all events up to the last one are delivered. */
  async finish(last: AgentEvent | undefined): Promise<void> {
    if (last?.delivery !== 'durable') throw new Error('Desktop Harness did not return a terminal event')
    this.receive(last)
    if (this.#through >= last.sequence) return
    await new Promise<void>((resolve, reject) => {
      const end = (settle: () => void) => {
        clearTimeout(timer)
        this.#changed = undefined
        settle()
      }
      const timer = setTimeout(
        () => end(() => reject(new Error('Desktop Harness event delivery is incomplete'))),
        patience,
      )
      this.#changed = () => {
        if (this.#through >= last.sequence) end(resolve)
      }
    })
  }
}
