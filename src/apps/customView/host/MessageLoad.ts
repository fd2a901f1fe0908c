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

const partsOf = (value: object): Iterable<unknown> => {
  if (value instanceof Map) return value.entries()
  return Array.isArray(value) || value instanceof Set ? value : Object.entries(value)
}

/** Counts the characters and bytes in a value. Stops at the limit. */
function sizeOf(value: unknown): number {
  let size = 0
  const rest = [value]
  // Values can be cyclic.
  const seen = new Set<unknown>()
  while (rest.length > 0 && size <= mostPerPeriod) {
    const part = rest.pop()
    size += cost.value
    if (typeof part === 'string') size += part.length
    else if (part instanceof ArrayBuffer || ArrayBuffer.isView(part)) size += part.byteLength
    else if (typeof part === 'object' && part && !seen.has(part)) {
      seen.add(part)
      for (const inner of partsOf(part)) rest.push(inner)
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
