import { setImmediate } from 'node:timers/promises'
import { TRPCError } from '@trpc/server'

const charactersIn = (value: unknown): number => {
  if (typeof value === 'string') return value.length
  if (typeof value !== 'object' || !value) return 0
  return Object.values(value).reduce((sum: number, part) => sum + charactersIn(part), 0)
}

/**
 * The calls of one request. If a hundred long notes were read at once, they would fill the memory, and nobody else would be
 * answered meanwhile.
 */
export class CallQueue {
  readonly #longestAnswer: number
  #last: Promise<unknown> = Promise.resolve()
  #characters = 0

  /** Characters that the calls answer together. The client asks again for what is beyond. */
  constructor(longestAnswer: number) {
    this.#longestAnswer = longestAnswer
  }

  async run<Answer extends { ok: boolean; data?: unknown }>(call: () => Promise<Answer>): Promise<Answer> {
    // The database answers at once, so most calls end before the next one begins. Those that wait for another server hold up none.
    this.#last = this.#last.then(() => setImmediate())
    await this.#last
    if (this.#characters > this.#longestAnswer) {
      throw new TRPCError({ code: 'SERVICE_UNAVAILABLE', message: 'This is too much at once. Ask again.' })
    }
    const answer = await call()
    if (answer.ok) this.#characters += charactersIn(answer.data)
    return answer
  }
}
