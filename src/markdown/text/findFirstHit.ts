import { placeInText, searchable, searchWords, wordPattern } from '../../contracts/searchable.ts'

/**
 * Where a text, from a letter on, first has the whole phrase that people search for, or else its longest word: short ones stand
 * everywhere, also within others.
 */
export function findFirstHit(text: string, query: string, after = 0): [from: number, to: number] | undefined {
  const folded = searchable(text)
  const start = searchable(text.slice(0, after)).length
  const words = searchWords(query)
  const wanted = [words.join(' '), ...words.toSorted((a, b) => b.length - a.length)]
  // The exact place takes a while in a long text, and is nearly always the same.
  const exact = (place: number) => (folded.length === text.length ? place : placeInText(text, place))
  for (const phrase of wanted.filter(Boolean)) {
    const hit = new RegExp(wordPattern(phrase)).exec(folded.slice(start))
    if (hit) return [exact(start + hit.index), exact(start + hit.index + hit[0].length)]
  }
  return undefined
}
