import { IdMap } from '../../platform/IdMap.ts'
import type { LegacyNote } from '../../startup/contracts/legacyNote.ts'
import { beginsWith } from './beginsWith.ts'

type Listed = Pick<LegacyNote, 'id' | 'isTop' | 'createdAt'>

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
  before: readonly Item[],
  now: readonly Item[],
): readonly Item[] {
  if (beginsWith(now, before)) return now
  const known = byId(before)
  const staying = now.filter(({ id }) => known.get(id))
  const following = now.slice(now.findLastIndex(({ id }) => known.get(id)) + 1)
  if (staying.some((note) => wasMoved(known.get(note.id) ?? note, note))) return [...staying, ...following]
  const records = byId(staying)
  return [...before.flatMap(({ id }) => records.get(id) ?? []), ...following]
}
