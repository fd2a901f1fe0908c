/** Failed attempts before a link is locked. */
const most = 10
const restMilliseconds = 60_000

/** Rate limit: a six-digit password can be brute-forced. */
export class AttemptLimit {
  readonly #failures = new Map<string, { count: number; since: number }>()

  isResting(token: string): boolean {
    const failures = this.#failures.get(token)
    if (!failures) return false
    if (Date.now() - failures.since > restMilliseconds) this.#failures.delete(token)
    return failures.count >= most && this.#failures.has(token)
  }

  fail(token: string) {
    const count = (this.#failures.get(token)?.count ?? 0) + 1
    this.#failures.set(token, { count, since: Date.now() })
  }

  succeed(token: string) {
    this.#failures.delete(token)
  }
}
