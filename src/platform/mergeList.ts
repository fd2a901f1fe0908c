/**
 * Three-way merge for a stored list: applies only what this page has changed since it last read the list. Another tab
 * may have changed it since, and writing the whole list would undo that.
 */
export function mergeList<Item>(seen: Item[], own: Item[], stored: Item[]): Item[] {
  const before = byIdentity(seen)
  const mine = byIdentity(own)
  const theirs = byIdentity(stored)
  const isChangedHere = (key: string) => !isSame(before.get(key), mine.get(key))
  const kept = [...theirs]
    .filter(([key, item]) => mine.has(key) || !isSame(before.get(key), item))
    .map(([key, item]) => (isChangedHere(key) ? (mine.get(key) ?? item) : item))
  const added = [...mine].filter(([key]) => !theirs.has(key) && isChangedHere(key)).map(([, item]) => item)
  return [...kept, ...added]
}

export const isSame = (one: unknown, other: unknown) => JSON.stringify(one) === JSON.stringify(other)

/** Equal items get keys of their own. */
function byIdentity<Item>(list: Item[]): Map<string, Item> {
  const entries = new Map<string, Item>()
  for (const item of list) {
    let key = identityOf(item)
    while (entries.has(key)) key += ' again'
    entries.set(key, item)
  }
  return entries
}

/** The files of a draft carry its note's id as `id`, so theirs is `attachmentId`. */
function identityOf(item: unknown): string {
  if (typeof item !== 'object' || item === null) return JSON.stringify(item)
  if ('attachmentId' in item) return `file ${item.attachmentId}`
  return 'id' in item ? `id ${item.id}` : JSON.stringify(item)
}
