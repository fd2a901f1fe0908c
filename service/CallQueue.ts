import { setImmediate } from 'node:timers/promises'
import { TRPCError } from '@trpc/server'

const charactersIn = (value: unknown): number => {
  if (typeof value === 'string') return value.length
  if (typeof value !== 'object' || !value) return 0
  return Object.values(value).reduce((sum: number, part) => sum + charactersIn(part), 0)
}

/** The last turn of each account or address. Somebody who asks a hundred times at once would keep everybody else waiting. */
const lastTurns = new Map<string, Promise<void>>()

/**
 * The calls of one request. If a hundred long notes were read at once, they would fill the memory, and nobody else would be
 * answered meanwhile.
 */
export class CallQueue {
  readonly #longestAnswer: number
  readonly #caller: string
  #characters = 0

  /** Characters that the calls answer together. The client asks again for what is beyond. */
  constructor(longestAnswer: number, caller: string) {
    this.#longestAnswer = longestAnswer
    this.#caller = caller
  }

  async run<Answer extends { ok: boolean; data?: unknown; error?: Error }>(
    call: () => Promise<Answer>,
  ): Promise<Answer> {
    // The database answers at once, so most calls end before the next one begins. Those that wait for another server hold up none.
    const turn = Promise.resolve(lastTurns.get(this.#caller)).then(() => setImmediate())
    lastTurns.set(this.#caller, turn)
    await turn
    if (lastTurns.get(this.#caller) === turn) lastTurns.delete(this.#caller)
    if (this.#characters > this.#longestAnswer) {
      throw new TRPCError({ code: 'SERVICE_UNAVAILABLE', message: 'This is too much at once. Ask again.' })
    }
    const answer = await call()
    this.#characters += charactersIn(answer.ok ? answer.data : answer.error?.message)
    return answer
  }
}
