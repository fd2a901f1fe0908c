/** Milliseconds. */
const period = 10_000

/** Three pictures of the largest size, which have 14.7 million characters each, come through. */
const mostPerPeriod = 50_000_000

/** What a message costs, and each value in it, in characters that could be read instead. */
const cost = { message: 2500, value: 16 }

const partsOf = (value: object): Iterable<unknown> => {
  if (value instanceof Map) return value.entries()
  return Array.isArray(value) || value instanceof Set ? value : Object.entries(value)
}

/** Counts the characters and bytes in a value, until there are too many. */
function sizeOf(value: unknown): number {
  let size = 0
  const rest = [value]
  // A value can contain itself.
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

/** Adds up what a view sends, before it freezes the page. */
export class MessageLoad {
  #since = performance.now()
  #characters = 0

  /** Counts a message, and the milliseconds that it took to read. Returns false when it all has become too much. */
  accept(message: unknown, milliseconds = 0): boolean {
    const now = performance.now()
    // On a slow computer the page reads so little in ten seconds that a flood would never end. To free the memory takes it as
    // long as to read.
    this.#since += 2 * milliseconds
    if (now - this.#since >= period) {
      this.#since = now
      this.#characters = 0
    }
    this.#characters += cost.message + sizeOf(message)
    return this.#characters <= mostPerPeriod
  }
}
