import type { InfiniteData } from '@tanstack/react-query'
import type { Note } from '../../contracts/note.ts'
import { type ListPage, withNextPage } from './listPages.ts'
import type { NoteListQuery } from './noteListQuery.ts'
import { noteOrder } from './noteOrder.ts'

type NotePages = InfiniteData<ListPage>

export const isNotePages = (data: unknown): data is NotePages =>
  typeof data === 'object' && data !== null && 'pages' in data

/** How many pages of a list load again: more than fill a screen would hold up everybody who has read on. */
const mostReloaded = 2

export const pagesToReload = (list?: NotePages) => list && Math.min(list.pages.length, mostReloaded)

/** A list without what would not load again. */
export const firstPages = ({ pages, pageParams }: NotePages): NotePages => ({
  pages: pages.slice(0, mostReloaded),
  pageParams: pageParams.slice(0, mostReloaded),
})

const notesOf = ({ pages }: NotePages) => pages.flatMap(({ items }) => items)

/**
 * Adds what people have read behind the pages that were loaded again, if those end with a note that has kept its place
 * among the old ones. Otherwise nobody knows what lies between, and the list goes on with the service's next page.
 */
function withRest(before: NotePages, now: NotePages, query: NoteListQuery): NotePages {
  const last = now.pages.at(-1)
  const end = last?.items.at(-1)
  if (now.pages.length >= before.pages.length || !last?.nextCursor || !end) return now
  const old = notesOf(before)
  const compare = noteOrder(query)
  const join = old.findIndex((note) => note.id === end.id && compare(note, end) === 0)
  if (join < 0) return now

  const rest = { ...before.pages.at(-1), items: old.slice(join + 1) }
  return { pages: withNextPage(now.pages, rest, query), pageParams: [...now.pageParams, last.nextCursor] }
}

/** Notes that did not change stay the same objects: their cards need not be drawn again. */
function withSameNotes(before: NotePages, now: NotePages): NotePages {
  const known = new Map<string, Note>()
  for (const note of notesOf(before)) known.set(note.id, note)
  const same = (note: Note) => {
    const old = known.get(note.id)
    return old && old !== note && JSON.stringify(old) === JSON.stringify(note) ? old : note
  }
  return { ...now, pages: now.pages.map((page) => ({ ...page, items: page.items.map(same) })) }
}

/** What a list holds once it has got a further page, has been changed in place, or its first pages have loaded again. */
export function reloadedList(before: NotePages, now: NotePages, query: NoteListQuery): NotePages {
  const last = now.pages.at(-1)
  if (last && now.pages.length > before.pages.length) {
    return { ...now, pages: withNextPage(now.pages.slice(0, -1), last, query) }
  }
  return before.pages[0] === now.pages[0] ? now : withSameNotes(before, withRest(before, now, query))
}
