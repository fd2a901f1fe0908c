import { expect, test } from 'vitest'
import { closestWords, findSimilar } from './findSimilar.ts'

test.each([
  ['The quick brown fox', 'quick brown', 'quick brown'],
  ['The quick brown fox', 'quicc brown', 'quick brown'],
  ['The quick brown fox', 'quik brown', 'quick brown'],
  ['The quick brown fox', 'quick, brown', 'quick brown'],
  ['a cat, a cot', 'cut', 'cat'],
  ['at the end', 'end!', 'end'],
  ['beginning of it', 'begining of', 'beginning of'],
  ['Only the first words are there', 'first words and then something entirely different', 'first words a'],
  ['abc', 'xyz', undefined],
  ['abc', '', undefined],
])('finds in "%s" what was quoted as "%s"', (text, quote, found) => {
  const match = findSimilar(text, quote)
  expect(match && text.slice(match.start, match.end)).toBe(found)
})

/** As slow as it is simple. */
function distanceOf(one: string, other: string): number {
  let row = Array.from({ length: other.length + 1 }, (_, index) => index)
  for (const [at, letter] of [...one].entries()) {
    row = row.reduce<number[]>((next, above, index) => {
      const diagonal = (row[index - 1] ?? Infinity) + (other[index - 1] === letter ? 0 : 1)
      next.push(index === 0 ? at + 1 : Math.min(above + 1, (next[index - 1] ?? 0) + 1, diagonal))
      return next
    }, [])
  }
  return row.at(-1) ?? 0
}

test('the closest words win, then the first, then the shortest', () => {
  const letters = 'aab b'
  const random = (seed: number, length: number) =>
    Array.from({ length }, (_, index) => letters[(seed * 31 + index * index * 7 + seed * index) % 5]).join('')
  for (let seed = 1; seed < 200; seed++) {
    const [text, quote] = [random(seed, 30), random(seed + 7, 9)]
    if (text.includes(quote)) continue
    const windows = Array.from({ length: text.length }, (_, start) =>
      [7, 8, 9, 10, 11]
        .filter((length) => start + length <= text.length)
        .map((length) => ({
          start,
          end: start + length,
          by: distanceOf(quote, text.slice(start, start + length)),
        })),
    ).flat()
    const least = Math.min(...windows.map(({ by }) => by))
    if (least > 2) continue
    const { start, end } = windows.find(({ by }) => by === least) ?? {}
    expect(findSimilar(text, quote)).toEqual({ start, end })
  }
})

test('words that a long text no longer has are given up at once', () => {
  const words =
    'the service answers what a client calls and nothing else so every note keeps its place'.split(' ')
  const text = Array.from({ length: 18_000 }, (_, index) => words[(index * index + index) % 17]).join(' ')
  const begin = performance.now()
  for (let comment = 0; comment < 10; comment++) {
    expect(closestWords(text, `Who is going to see the draft of chapter ${comment}?`)).toBeUndefined()
  }
  expect(performance.now() - begin).toBeLessThan(1000)
})
