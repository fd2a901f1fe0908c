import type { LegacyNote } from '../../contracts/legacyNote.ts'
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

function byId<Item extends Listed>(notes: readonly Item[]): Map<string, Item> {
  const map = new Map<string, Item>()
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
  const isKnown = ({ id }: Item) => known.get(id) !== undefined
  const end = now.findLastIndex(isKnown) + 1
  const staying = now.slice(0, end).filter((note) => isKnown(note) || before.gone.has(note.id))
  const records = byId(staying)
  const leaving = before.shown.filter(({ id }) => !records.get(id))

  let shown = staying
  if (!staying.some((note) => wasMoved(known.get(note.id) ?? note, note))) {
    shown = before.shown.flatMap(({ id }) => records.get(id) ?? [])
    for (const [index, note] of staying.entries()) {
      // Back behind the one that it follows in the whole list.
      if (!isKnown(note)) shown.splice(shown.findIndex((other) => other === staying[index - 1]) + 1, 0, note)
    }
  }
  return {
    shown: [...shown, ...now.slice(end)],
    gone: new Set([...before.gone, ...leaving.map(({ id }) => id)]),
  }
}
