/** Different wrong passwords before a pause. */
const most = 10

/** Rate limit: a six-digit password can be brute-forced. */
export class AttemptLimit {
  readonly #failures = new Map<string, { guesses: Set<string>; since: number }>()
  readonly #pause: number

  /** Milliseconds after the last failed attempt. */
  constructor(pause: number) {
    this.#pause = pause
  }

  isResting(key: string): boolean {
    for (const [known, { since }] of this.#failures) {
      if (Date.now() - since > this.#pause) this.#failures.delete(known)
    }
    return (this.#failures.get(key)?.guesses.size ?? 0) >= most
  }

  fail(key: string, guess: string) {
    const guesses = this.#failures.get(key)?.guesses ?? new Set()
    this.#failures.set(key, { guesses: guesses.add(guess), since: Date.now() })
  }

  succeed(key: string) {
    this.#failures.delete(key)
  }
}

/** Wrong passwords: of each link, and of each address that tries one. */
export const passwordAttempts = () => ({
  ofLinks: new AttemptLimit(60_000),
  ofAddresses: new AttemptLimit(3_600_000),
})
