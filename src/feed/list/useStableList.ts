import { type RefObject, useEffect, useState } from 'react'
import type { LegacyNote } from '../../contracts/notes/legacyNote.ts'
import { event } from '../../transport/event.ts'

/** From this scroll offset on, in pixels, somebody is reading and does not wait for new notes. */
const readingOffset = 200

/**
 * Holds back new notes and a changed order until the reader scrolls back to the top: otherwise every card would change
 * its column. People who have just sent a note are brought there, and see it.
 */
export function useStableList(content: RefObject<HTMLElement | null>, notes: readonly LegacyNote[]) {
  const [isReading, setReading] = useState(false)
  const [{ latest, list }, setList] = useState({ latest: notes, list: unchanged(notes) })
  if (latest !== notes || (!isReading && list.shown !== notes)) {
    setList({ latest: notes, list: isReading ? updateStableList(list, notes) : unchanged(notes) })
  }

  useEffect(() => {
    const area = content.current?.closest('.scroll-area')
    if (!area) return
    const onScroll = () => setReading(area.scrollTop > readingOffset)
    const toTop = () => area.scrollTo({ top: 0, behavior: 'instant' })
    area.addEventListener('scroll', onScroll, { passive: true })
    event.on('note:sent', toTop)
    return () => {
      area.removeEventListener('scroll', onScroll)
      event.off('note:sent', toTop)
    }
  }, [content])
  return list.shown
}

interface StableList<Item> {
  shown: readonly Item[]
  /** Ids of notes that were removed since. One returns if the service refuses to delete it. */
  removed: ReadonlySet<string>
}

const unchanged = (notes: readonly LegacyNote[]): StableList<LegacyNote> => ({
  shown: notes,
  removed: new Set(),
})

type Listed = Pick<LegacyNote, 'id' | 'isTop' | 'createdAt'>

/**
 * Updates the shown notes in place, removes those that are gone and appends those that follow. Notes that were inserted
 * in between are left out.
 */
export function updateStableList<Item extends Listed>(
  before: StableList<Item>,
  now: readonly Item[],
): StableList<Item> {
  if (hasPrefix(now, before.shown)) return { ...before, shown: now }
  const known = byId(before.shown)
  const isKnown = ({ id }: Item) => known.get(id) !== undefined
  const end = now.findLastIndex(isKnown) + 1
  const staying = now.slice(0, end).filter((note) => isKnown(note) || before.removed.has(note.id))
  const current = byId(staying)
  const leaving = before.shown.filter(({ id }) => !current.get(id))

  let shown = staying
  if (!staying.some((note) => wasMoved(known.get(note.id) ?? note, note))) {
    shown = before.shown.flatMap(({ id }) => current.get(id) ?? [])
    for (const [index, note] of staying.entries()) {
      // A note that returns goes behind its predecessor in the full list.
      if (!isKnown(note)) shown.splice(shown.findIndex((other) => other === staying[index - 1]) + 1, 0, note)
    }
  }
  return {
    shown: [...shown, ...now.slice(end)],
    removed: new Set([...before.removed, ...leaving.map(({ id }) => id)]),
  }
}

/** Whether items were at most appended, as when another page loads. */
export const hasPrefix = <Item>(items: readonly Item[], prefix: readonly Item[]) =>
  prefix.every((item, index) => item === items[index])

function byId<Item extends Listed>(notes: readonly Item[]): Map<string, Item> {
  const map = new Map<string, Item>()
  for (const note of notes) map.set(note.id, note)
  return map
}

/** Pinning or re-dating a note moves it on purpose; ticking a task in it does not. */
const wasMoved = (old: Listed, now: Listed) =>
  old !== now && (old.isTop !== now.isTop || timeOf(old) !== timeOf(now))

const timeOf = ({ createdAt }: Listed) => new Date(createdAt).getTime()
