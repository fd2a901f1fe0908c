import type { LegacyNote } from '../../startup/contracts/legacyNote.ts'
import { beginsWith } from './beginsWith.ts'

type Listed = Pick<LegacyNote, 'id' | 'isTop' | 'createdAt'>

const timeOf = ({ createdAt }: Listed) => new Date(createdAt).getTime()

/** Who pins a note or gives it another date wants it elsewhere. Who ticks a task in it does not. */
const wasMoved = (old: Listed, now: Listed) =>
  old !== now && (old.isTop !== now.isTop || timeOf(old) !== timeOf(now))

/**
 * The notes of a list for somebody who is reading it: those they know as they are now and in the order they know, then
 * those that follow. What came among them is left out.
 */
export function undisturbed<Item extends Listed>(
  before: readonly Item[],
  now: readonly Item[],
): readonly Item[] {
  if (beginsWith(now, before)) return now
  const known = new Map(before.map((note) => [note.id, note]))
  const staying = now.filter(({ id }) => known.has(id))
  const following = now.slice(now.findLastIndex(({ id }) => known.has(id)) + 1)
  if (staying.some((note) => wasMoved(known.get(note.id) ?? note, note))) return [...staying, ...following]
  const records = new Map(staying.map((note) => [note.id, note]))
  return [...before.flatMap(({ id }) => records.get(id) ?? []), ...following]
}
