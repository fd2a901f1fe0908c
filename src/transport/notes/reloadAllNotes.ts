import type { QueryClient } from '@tanstack/react-query'
import { optimisticChanges } from '../optimistic.ts'
import { firstPages, isNotePages } from './reloadedList.ts'

/**
 * For when any note may have changed. Long lists give up the pages that would not load again: those come anew as people
 * read on. Settles when what is on screen has loaded.
 */
export async function reloadAllNotes(client: QueryClient) {
  const lists = { queryKey: [['note', 'list']] }
  optimisticChanges(client).show(() =>
    client.setQueriesData(lists, (list) => (isNotePages(list) ? firstPages(list) : undefined)),
  )
  await Promise.all([
    client.invalidateQueries(lists),
    client.invalidateQueries({ queryKey: [['note', 'get']] }),
  ])
}
