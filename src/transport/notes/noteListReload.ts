import type { InfiniteData, QueryClient } from '@tanstack/react-query'
import type { Note } from '../../contracts/notes/note.ts'
import { firstPages } from '../longLists.ts'
import { optimisticChanges } from '../optimistic.ts'
import { type ListPage, withNextPage } from './listPages.ts'
import { type NoteListQuery, noteComparator } from './noteListQuery.ts'

type NotePages = InfiniteData<ListPage>

export const isNotePages = (data: unknown): data is NotePages =>
  typeof data === 'object' && data !== null && 'pages' in data

/**
 * For when any note may have changed. Long lists drop the pages that would not be refetched; those load again on
 * scroll. Resolves when the mounted lists have loaded.
 */
export async function reloadAllNotes(client: QueryClient) {
  const lists = { queryKey: [['note', 'list']] }
  optimisticChanges(client).rebase(() =>
    client.setQueriesData(lists, (list) => (isNotePages(list) ? firstPages(list) : undefined)),
  )
  await Promise.all([
    client.invalidateQueries(lists),
    client.invalidateQueries({ queryKey: [['note', 'get']] }),
  ])
}

/** Merges new data into an infinite list: after a further page, a change in place, or a refetch of its first pages. */
export function mergeNotePages(before: NotePages, now: NotePages, query: NoteListQuery): NotePages {
  const last = now.pages.at(-1)
  if (last && now.pages.length > before.pages.length) {
    return { ...now, pages: withNextPage(now.pages.slice(0, -1), last, query) }
  }
  return before.pages[0] === now.pages[0] ? now : withSameNotes(before, withRest(before, now, query))
}

/**
 * Keeps the loaded notes behind the refetched pages, if those end with a note that has kept its place in the old list.
 * Otherwise there may be a gap, and the list goes on with the service's next page.
 */
function withRest(before: NotePages, now: NotePages, query: NoteListQuery): NotePages {
  const last = now.pages.at(-1)
  const end = last?.items.at(-1)
  if (now.pages.length >= before.pages.length || !last?.nextCursor || !end) return now
  const old = notesOf(before)
  const compare = noteComparator(query)
  const overlap = old.findIndex((note) => note.id === end.id && compare(note, end) === 0)
  if (overlap < 0) return now

  const rest = { ...before.pages.at(-1), items: old.slice(overlap + 1) }
  return { pages: withNextPage(now.pages, rest, query), pageParams: [...now.pageParams, last.nextCursor] }
}

/** Unchanged notes stay the same objects, so that their cards do not re-render. */
function withSameNotes(before: NotePages, now: NotePages): NotePages {
  const known = new Map<string, Note>()
  for (const note of notesOf(before)) known.set(note.id, note)
  const same = (note: Note) => {
    const old = known.get(note.id)
    return old && old !== note && JSON.stringify(old) === JSON.stringify(note) ? old : note
  }
  return { ...now, pages: now.pages.map((page) => ({ ...page, items: page.items.map(same) })) }
}

const notesOf = ({ pages }: NotePages) => pages.flatMap(({ items }) => items)
