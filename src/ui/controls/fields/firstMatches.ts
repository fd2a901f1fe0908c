import { matchesSearch, searchable } from '../../../contracts/searchable.ts'

/** Thousands of options would block the main thread at each key. People type on to find the others. */
export const mostOptions = 100

/** The first options that match what is typed, and always the one that is typed in full. */
export function firstMatches<Item>(
  items: readonly Item[],
  typed: string,
  textOf: (item: Item) => string = String,
  matches = matchesSearch,
): Item[] {
  if (!typed.trim()) return items.slice(0, mostOptions)
  const found = items.filter((item) => matches(textOf(item), typed))
  const further = found.splice(mostOptions)
  const wanted = searchable(typed.trim())
  return [...further.filter((item) => searchable(textOf(item)) === wanted), ...found]
}
