import { placeInText, searchable, searchWords } from '../../contracts/searchable.ts'

type Hit = [from: number, to: number]

/** Where a text, from a letter on, first has the whole phrase that people search for, or else one of its words. */
export function findFirstHit(text: string, query: string, after = 0): Hit | undefined {
  const folded = searchable(text)
  const start = searchable(text.slice(0, after)).length
  const words = searchWords(query)
  const hit = firstOf([words.join(' ')], folded, start) ?? firstOf(words, folded, start)
  // The exact place takes a while in a long text, and is nearly always the same.
  const exact = (place: number) => (folded.length === text.length ? place : placeInText(text, place))
  return hit && [exact(hit[0]), exact(hit[1])]
}

/** Of two words at the same place, the longer one. */
const firstOf = (words: string[], text: string, start: number): Hit | undefined =>
  words
    .flatMap((word): Hit[] => {
      const from = word ? text.indexOf(word, start) : -1
      return from < 0 ? [] : [[from, from + word.length]]
    })
    .sort((a, b) => a[0] - b[0] || b[1] - a[1])[0]
