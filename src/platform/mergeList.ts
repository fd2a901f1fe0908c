type Entries<Item> = Map<string, Item>

/** What an item is known by: the files of a note's draft have the note's id beside their own. */
function identityOf(item: unknown): string {
  if (typeof item !== 'object' || item === null) return JSON.stringify(item)
  if ('attachmentId' in item) return `file ${item.attachmentId}`
  return 'id' in item ? `id ${item.id}` : JSON.stringify(item)
}

/** Equal ones count one by one. */
function byIdentity<Item>(list: Item[]): Entries<Item> {
  const entries: Entries<Item> = new Map()
  for (const item of list) {
    let key = identityOf(item)
    while (entries.has(key)) key += ' again'
    entries.set(key, item)
  }
  return entries
}

const isSame = (one: unknown, other: unknown) => JSON.stringify(one) === JSON.stringify(other)

/**
 * Applies to the stored list what this page alone has changed since it last saw it: another page may have added,
 * changed or removed items meanwhile, and writing the whole list would undo that.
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
