interface Entry<Value> {
  readonly id: string
  value: Value
  /** Another id of the same number. */
  readonly next: Entry<Value> | undefined
}

/** Ids differ most at their end. */
function numberOf(id: string): number {
  let number = id.length
  for (let index = Math.max(0, id.length - 8); index < id.length; index++) {
    number = (Math.imul(number, 31) + id.charCodeAt(index)) & 0x3fffffff
  }
  return number
}

/**
 * A map for thousands of ids. A text that is a key in a map of the browser joins its table of names, and whenever the
 * browser tidies its memory, the page stands still until it has gone through all of them.
 */
export class IdMap<Value> {
  readonly #entries = new Map<number, Entry<Value>>()

  #find(id: string): Entry<Value> | undefined {
    let entry = this.#entries.get(numberOf(id))
    while (entry && entry.id !== id) entry = entry.next
    return entry
  }

  get(id: string): Value | undefined {
    return this.#find(id)?.value
  }

  set(id: string, value: Value) {
    const known = this.#find(id)
    if (known) known.value = value
    else this.#entries.set(numberOf(id), { id, value, next: this.#entries.get(numberOf(id)) })
  }
}
