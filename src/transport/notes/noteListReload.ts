import type { InfiniteData, QueryClient } from '@tanstack/react-query'
import type { Note } from '../../contracts/notes/note.ts'
import { emitTagsRefresh } from '../event.ts'
import { firstPages, mergePages } from '../longLists.ts'
import { optimisticChanges } from '../optimistic.ts'
import { queryClient } from '../queryClient.ts'
import { type ListPage, withNextPage } from './listPages.ts'
import { type NoteListQuery, noteComparator } from './noteListQuery.ts'

type NotePages = InfiniteData<ListPage>

export const isNotePages = (data: unknown): data is NotePages =>
  typeof data === 'object' && data !== null && 'pages' in data

const lists = { queryKey: [['note', 'list']] }

/**
 * Every change of notes ends with this: all that shows notes or counts them loads again. Resolves when the mounted lists have
 * loaded.
 */
export function invalidateNotes(client: QueryClient = queryClient): Promise<void> {
  const loaded = client.invalidateQueries(lists)
  void client.invalidateQueries({ queryKey: [['tag', 'tree']] })
  emitTagsRefresh()
  return loaded
}

/**
 * For when any note may have changed. Long lists drop the pages that would not be refetched; those load again on
 * scroll. Resolves when the mounted lists have loaded.
 */
export async function reloadAllNotes(client: QueryClient) {
  optimisticChanges(client).rebase(() =>
    client.setQueriesData(lists, (list) => (isNotePages(list) ? firstPages(list) : undefined)),
  )
  void client.invalidateQueries({ queryKey: [['note', 'get']] })
  await invalidateNotes(client)
}

export const mergeNotePages = (before: NotePages, now: NotePages, query: NoteListQuery): NotePages =>
  mergePages<Note, ListPage>(before, now, {
    compare: noteComparator(query),
    append: (pages, next) => withNextPage(pages, next, query),
  })
