import { IdMap } from '../../platform/IdMap.ts'
import type { LegacyNote } from '../../startup/contracts/legacyNote.ts'
import { beginsWith } from './beginsWith.ts'

type Listed = Pick<LegacyNote, 'id' | 'isTop' | 'createdAt'>

/** A list as somebody is reading it. */
export interface ReadList<Item> {
  shown: readonly Item[]
  /** The notes that have left it meanwhile. One that the service refuses to delete comes back. */
  gone: ReadonlySet<string>
}

const timeOf = ({ createdAt }: Listed) => new Date(createdAt).getTime()

/** Who pins a note or gives it another date wants it elsewhere. Who ticks a task in it does not. */
const wasMoved = (old: Listed, now: Listed) =>
  old !== now && (old.isTop !== now.isTop || timeOf(old) !== timeOf(now))

function byId<Item extends Listed>(notes: readonly Item[]): IdMap<Item> {
  const map = new IdMap<Item>()
  for (const note of notes) map.set(note.id, note)
  return map
}

/**
 * The notes of a list for somebody who is reading it: those they know as they are now and in the order they know, then
 * those that follow. What came among them is left out.
 */
export function undisturbed<Item extends Listed>(
  before: ReadList<Item>,
  now: readonly Item[],
): ReadList<Item> {
  if (beginsWith(now, before.shown)) return { ...before, shown: now }
  const known = byId(before.shown)
  const isKnown = ({ id }: Item) => known.get(id) !== undefined || before.gone.has(id)
  const staying = now.filter(isKnown)
  const following = now.slice(now.findLastIndex(isKnown) + 1)
  const records = byId(staying)
  const leaving = before.shown.filter(({ id }) => !records.get(id))
  const gone = new Set([...before.gone, ...leaving.map(({ id }) => id)])

  const isElsewhere = (note: Item) => {
    const old = known.get(note.id)
    return !old || wasMoved(old, note)
  }
  if (staying.some(isElsewhere)) return { shown: [...staying, ...following], gone }
  return { shown: [...before.shown.flatMap(({ id }) => records.get(id) ?? []), ...following], gone }
}
