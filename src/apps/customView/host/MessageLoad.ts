/** Milliseconds. */
const period = 10_000

/** Allows three pictures of the maximum size, with 14.7 million characters each. */
const mostPerPeriod = 50_000_000

/**
 * The cost of a message and of each value in it, as a number of characters that take as long to process. About 4000 messages
 * are allowed: scrolling sends one for each widget and step, an import one for each record. Many more at once would delay the
 * keyboard guard, while another view reads what the user types.
 */
const cost = { message: 12_500, value: 16 }

/** Reads the parts of a value one by one: an array can be sparse, and have billions. */
function* partsOf(value: object): Generator<unknown> {
  if (Array.isArray(value) || value instanceof Map || value instanceof Set) return yield* value
  for (const key of Object.keys(value)) {
    yield key
    yield Reflect.get(value, key)
  }
}

/** Counts what a message has as JSON, which repeats shared objects and writes each byte as a value. Stops at the limit. */
function sizeOf(message: unknown): number {
  let size = 0
  const open = [{ owner: message, rest: [message].values() as Iterator<unknown> }]
  // Values can be cyclic.
  const owners = new Set<unknown>()
  for (let top = open.at(-1); top && size <= mostPerPeriod; top = open.at(-1)) {
    const { done: isDone, value: part } = top.rest.next()
    if (isDone) {
      owners.delete(top.owner)
      open.pop()
      continue
    }
    size += cost.value
    if (typeof part === 'string' || part instanceof String) size += part.length
    else if (part instanceof ArrayBuffer || ArrayBuffer.isView(part)) size += part.byteLength * cost.value
    else if (typeof part === 'object' && part && !owners.has(part)) {
      owners.add(part)
      open.push({ owner: part, rest: partsOf(part) })
    }
  }
  return size
}

/** Measures how much a view sends, so that it can be closed before it freezes the page. */
export class MessageLoad {
  #since = performance.now()
  #characters = 0

  /** Counts a message that took this many milliseconds to deserialize. Returns false if the view has sent too much. */
  accept(message: unknown, milliseconds = 0): boolean {
    const now = performance.now()
    // Don't count this time, nor garbage collection, which takes as long. Otherwise a slow computer would never reach the
    // limit.
    this.#since += 2 * milliseconds
    if (now - this.#since >= period) {
      this.#since = now
      this.#characters = 0
    }
    this.#characters += cost.message + sizeOf(message)
    return this.#characters <= mostPerPeriod
  }
}
