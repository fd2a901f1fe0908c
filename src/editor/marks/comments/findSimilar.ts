/** Where some words stand in a text. */
interface Match {
  start: number
  end: number
}

/**
 * Finds the words of a quotation: exactly, else with a few other letters, else only the beginning that the text has. Models
 * don't always quote to the letter.
 */
export function findSimilar(text: string, quote: string): Match | undefined {
  if (!quote) return undefined
  const exact = text.indexOf(quote)
  if (exact >= 0) return { start: exact, end: exact + quote.length }
  return closestWords(text, quote) ?? longestBeginning(text, quote)
}

function toleranceFor({ length }: string): number {
  if (length <= 2) return 0
  if (length <= 5) return 1
  if (length <= 10) return 2
  return length <= 20 ? 3 : 5
}

/** Words that differ from a quotation by a few letters, or undefined if there are none. */
export function closestWords(text: string, quote: string): Match | undefined {
  let match: Match | undefined
  let most = toleranceFor(quote)
  for (const start of possibleStarts(text, quote, most)) {
    if (most < 0) break
    const found = compareAt(text, start, quote, most)
    if (!found) continue
    match = { start, end: start + found.length }
    // An equally close match further on is no better.
    most = found.distance - 1
  }
  return match
}

/**
 * Where words can begin that differ from a quotation by at most so many letters: one of its parts is unchanged if there is
 * one part more than that. Comparing at every letter of a long note would freeze the page.
 */
function possibleStarts(text: string, quote: string, most: number): number[] {
  const size = Math.floor(quote.length / (most + 1))
  const starts = new Set<number>()
  for (let offset = 0; offset <= most * size; offset += size) {
    const part = quote.slice(offset, offset + size)
    for (let at = text.indexOf(part); at >= 0; at = text.indexOf(part, at + 1)) {
      const first = Math.max(0, at - offset - most)
      for (let start = first; start <= at - offset + most; start++) starts.add(start)
    }
  }
  return [...starts].sort((one, other) => one - other)
}

/**
 * The shortest of the words from a position on that are closest to a quotation, if they differ by at most so many letters.
 * Only the lengths that this allows are compared, and most positions are given up after a few letters.
 */
function compareAt(text: string, start: number, quote: string, most: number) {
  // The distance of the first letters of the quotation to as many of the text, and up to `most` fewer or more.
  let row = Array.from({ length: 2 * most + 1 }, (_, index) => (index < most ? Infinity : index - most))
  for (let letter = 0; letter < quote.length; letter++) {
    const next: number[] = []
    for (let index = 0; index < row.length; index++) {
      const position = start + letter + index - most
      const change = text[position] === quote[letter] ? 0 : 1
      const isOutside = position >= text.length || position < start - 1
      const distance = Math.min(
        (row[index] ?? Infinity) + change,
        (row[index + 1] ?? Infinity) + 1,
        (next[index - 1] ?? Infinity) + 1,
      )
      next.push(isOutside ? Infinity : distance)
    }
    if (Math.min(...next) > most) return undefined
    row = next
  }
  const distance = Math.min(...row)
  return { distance, length: quote.length + row.indexOf(distance) - most }
}

function longestBeginning(text: string, quote: string): Match | undefined {
  for (let { length } = quote; length > 0; length--) {
    const start = text.indexOf(quote.slice(0, length))
    if (start >= 0) return { start, end: start + length }
  }
  return undefined
}
