import { closestWords } from './findSimilar.ts'

/** Where the words of a thread stand in the joined text of all text nodes. Positions count UTF-16 code units. */
export interface CommentAnchor {
  version: 1
  start: number
  end: number
  quote: string
  /** The text before and after the words, by which they are told from the same words elsewhere. */
  prefix: string
  suffix: string
}

const contextLength = 32

export function createAnchor(text: string, start: number, end: number): CommentAnchor {
  return {
    version: 1,
    start,
    end,
    quote: text.slice(start, end),
    prefix: text.slice(Math.max(0, start - contextLength), start),
    suffix: text.slice(end, end + contextLength),
  }
}

interface StoredPlace {
  anchorText: string | null
  anchor: Record<string, unknown> | null
}

/** Finds the words of a stored thread in the text of its note, which may have changed since. */
export function findAnchor(text: string, { anchorText, anchor }: StoredPlace) {
  if (!anchorText?.trim()) return undefined
  // Looked up without its blanks, " the" could be found inside an earlier "other".
  for (const quote of new Set([anchorText, anchorText.trim()])) {
    const start = findQuote(text, quote, anchor ?? {})
    if (start >= 0) return { start, end: start + quote.length }
  }
  return findChanged(text, anchorText.trim(), Number(anchor?.start ?? 0) || 0)
}

/** Every short word is similar to some other. */
const shortest = 6
/** Characters before and after the stored place, which are searched first. */
const nearby = 400

function findChanged(text: string, quote: string, place: number) {
  if (quote.length < shortest) return undefined
  const from = Math.max(place - nearby, 0)
  const near = closestWords(text.slice(from, place + quote.length + nearby), quote)
  return near ? { start: from + near.start, end: from + near.end } : closestWords(text, quote)
}

function findQuote(text: string, quote: string, { start, prefix, suffix }: Record<string, unknown>): number {
  const isThere = typeof start === 'number' && start >= 0 && text.startsWith(quote, start)
  const candidate = isThere ? start : text.indexOf(quote)
  const before = typeof prefix === 'string' ? prefix : ''
  const after = typeof suffix === 'string' ? suffix : ''
  if (candidate < 0 || (!before && !after)) return candidate
  for (let at = text.indexOf(quote); at >= 0; at = text.indexOf(quote, at + 1)) {
    if (text.slice(0, at).endsWith(before) && text.startsWith(after, at + quote.length)) return at
  }
  return candidate
}
