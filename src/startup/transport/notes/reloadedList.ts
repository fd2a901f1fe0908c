import type { InfiniteData } from '@tanstack/react-query'
import type { Note, NoteListPage } from '../../contracts/note.ts'

type NotePages = InfiniteData<NoteListPage>

export const isNotePages = (data: unknown): data is NotePages =>
  typeof data === 'object' && data !== null && 'pages' in data

/** How many pages of a list load again: more than fill a screen would hold up everybody who has read on. */
const mostReloaded = 2

export const pagesToReload = (list?: NotePages) => list && Math.min(list.pages.length, mostReloaded)

const notesOf = ({ pages }: NotePages) => pages.flatMap(({ items }) => items)

/**
 * Adds what people have read behind the pages that were loaded again. Those end at their last note that did not
 * change: it has kept its place among the old ones.
 */
function withRest(before: NotePages, now: NotePages): NotePages {
  const last = now.pages.at(-1)
  if (now.pages.length >= before.pages.length || !last?.nextCursor) return now
  const old = notesOf(before)
  const places = new Map(old.map(({ id, version }, index) => [`${id} ${version}`, index]))
  const reloaded = notesOf(now)
  const end = reloaded.findLast(({ id, version }) => places.has(`${id} ${version}`))
  if (!end) return now

  const ids = new Set(reloaded.map(({ id }) => id))
  const rest = old.slice(places.get(`${end.id} ${end.version}`)).filter(({ id }) => !ids.has(id))
  return {
    pages: [...now.pages, { items: rest, nextCursor: before.pages.at(-1)?.nextCursor }],
    pageParams: [...now.pageParams, last.nextCursor],
  }
}

/** Notes that did not change stay the same objects: their cards need not be drawn again. */
function withSameNotes(before: NotePages, now: NotePages): NotePages {
  const known = new Map(notesOf(before).map((note) => [note.id, note]))
  const same = (note: Note) => {
    const old = known.get(note.id)
    return old && old !== note && JSON.stringify(old) === JSON.stringify(note) ? old : note
  }
  return { ...now, pages: now.pages.map((page) => ({ ...page, items: page.items.map(same) })) }
}

/** What a list holds once its first pages, or all of them, have loaded again. */
export function reloadedList(before: NotePages, now: NotePages): NotePages {
  const isFurtherPage = before.pages[0] === now.pages[0]
  return isFurtherPage ? now : withSameNotes(before, withRest(before, now))
}
