/** Milliseconds. */
const period = 10_000
const mostPerPeriod = { messages: 20_000, milliseconds: 5000 }

/** Adds up what the messages of a view cost, before they freeze the page. */
export class MessageLoad {
  #since = performance.now()
  #messages = 0
  #milliseconds = 0

  /** Counts a message and the time that reading it took. Returns false when it all has become too much. */
  accept(milliseconds: number): boolean {
    const now = performance.now()
    if (now - this.#since >= period) {
      this.#since = now
      this.#messages = 0
      this.#milliseconds = 0
    }
    this.#messages++
    this.#milliseconds += milliseconds
    return this.#messages <= mostPerPeriod.messages && this.#milliseconds <= mostPerPeriod.milliseconds
  }
}
