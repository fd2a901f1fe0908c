import type { InfiniteData, QueryClient } from '@tanstack/react-query'
import type { Note } from '../../contracts/notes/note.ts'
import { firstPages, mergePages } from '../longLists.ts'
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

export const mergeNotePages = (before: NotePages, now: NotePages, query: NoteListQuery): NotePages =>
  mergePages<Note, ListPage>(before, now, {
    compare: noteComparator(query),
    append: (pages, next) => withNextPage(pages, next, query),
  })
