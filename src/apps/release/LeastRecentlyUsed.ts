/** A cache that removes the least recently used values. */
export class LeastRecentlyUsed<Value> {
  readonly #values = new Map<string, Value>()
  readonly #most: number
  readonly #weigh: (value: Value) => number
  #total = 0

  /** Without `weigh`, each value counts as one. */
  constructor(most: number, weigh: (value: Value) => number = () => 1) {
    this.#most = most
    this.#weigh = weigh
  }

  get(key: string): Value | undefined {
    const value = this.#values.get(key)
    if (value === undefined) return undefined
    // Maps keep the order of insertion.
    this.#values.delete(key)
    this.#values.set(key, value)
    return value
  }

  set(key: string, value: Value) {
    this.delete(key)
    if (this.#weigh(value) > this.#most) return
    this.#values.set(key, value)
    this.#total += this.#weigh(value)
    for (const oldest of this.#values.keys()) {
      if (this.#total <= this.#most) return
      this.delete(oldest)
    }
  }

  delete(key: string) {
    const value = this.#values.get(key)
    if (value === undefined) return
    this.#values.delete(key)
    this.#total -= this.#weigh(value)
  }
}
