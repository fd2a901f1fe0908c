import { MAX_MESSAGES_PER_WINDOW, MESSAGE_RATE_WINDOW_MS } from '../../contracts/apps/runtimeLimits.ts'

/** Limits the rate of messages, which could freeze the page. */
export class RateWindow {
  #since = 0
  #count = 0

  /** Counts a message. Returns false if the limit is exceeded. */
  accept(): boolean {
    const now = Date.now()
    if (now - this.#since >= MESSAGE_RATE_WINDOW_MS) {
      this.#since = now
      this.#count = 0
    }
    this.#count++
    return this.#count <= MAX_MESSAGES_PER_WINDOW
  }
}
