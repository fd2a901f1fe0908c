/** A cache of limited size that evicts the least recently used values. */
export class LruCache<Value> {
  readonly #values = new Map<string, Value>()
  readonly #limit: number
  readonly #sizeOf: (key: string) => number
  #size = 0

  constructor(limit: number, sizeOf: (key: string) => number = () => 1) {
    this.#limit = limit
    this.#sizeOf = sizeOf
  }

  get(key: string): Value | undefined {
    const value = this.#values.get(key)
    if (value !== undefined) this.set(key, value)
    return value
  }

  set(key: string, value: Value) {
    // Deleted first, since a Map iterates in insertion order.
    if (this.#values.delete(key)) this.#size -= this.#sizeOf(key)
    this.#values.set(key, value)
    this.#size += this.#sizeOf(key)
    for (const oldest of this.#values.keys()) {
      if (this.#size <= this.#limit || oldest === key) return
      this.#values.delete(oldest)
      this.#size -= this.#sizeOf(oldest)
    }
  }
}
