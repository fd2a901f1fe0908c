interface Identified {
  id: string
}

/** The notes of a list, without those that came among the ones that somebody is reading. */
export function withoutNewcomers<Item extends Identified>(
  before: readonly Item[],
  now: readonly Item[],
): readonly Item[] {
  const known = new Set(before.map(({ id }) => id))
  const last = now.findLastIndex(({ id }) => known.has(id))
  return now.filter(({ id }, index) => index > last || known.has(id))
}
