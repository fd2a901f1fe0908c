import { searchable } from '../../../contracts/searchable.ts'

/** Whether a text was typed to find a command: each of its words begins a name of that, or a word in one. */
export function findsCommand(text: string, names: readonly string[]): boolean {
  // Chinese has no spaces between its words.
  const segmenter = new Intl.Segmenter(undefined, { granularity: 'word' })
  const wordsOf = (name: string) => Array.from(segmenter.segment(name), ({ segment }) => segment)
  const beginnings = names.flatMap((name) => [name, ...wordsOf(name)]).map(searchable)
  return searchable(text.trim())
    .split(/\s+/)
    .every((word) => beginnings.some((name) => name.startsWith(word)))
}
