/** Keeps what was made last, up to a size. What was asked for longest ago goes first. */
export class Recent<Value> {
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
    // A map lists its keys in the order in which they came.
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
