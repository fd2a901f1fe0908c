import { sleep } from '../../platform/sleep.ts'

/** Stores events one after the other. The first that can't be stored ends the queue: a log with a hole is no log. */
export class AgentEventAppendQueue<Event> {
  readonly #append: (event: Event) => Promise<unknown>
  readonly #retryDelaysMs: readonly number[]
  #tail: Promise<void> = Promise.resolve()
  #failure: { error: unknown } | undefined

  constructor(append: (event: Event) => Promise<unknown>, retryDelaysMs: readonly number[] = [80, 240]) {
    this.#append = append
    this.#retryDelaysMs = retryDelaysMs
  }

  enqueue(event: Event) {
    this.#tail = this.#tail.then(() => this.#store(event))
  }

  async #store(event: Event) {
    for (const delay of [...this.#retryDelaysMs, undefined]) {
      if (this.#failure) return
      try {
        await this.#append(event)
        return
      } catch (error) {
        if (delay === undefined) this.#failure = { error }
        else await sleep(delay)
      }
    }
  }

  /** Resolves once all events are stored. */
  async drain() {
    await this.#tail
    if (this.#failure) throw this.#failure.error
  }
}
