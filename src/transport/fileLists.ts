import type { QueryClient } from '@tanstack/react-query'
import { firstPages, isPaged } from './longLists.ts'
import { optimisticChanges } from './optimistic.ts'
import { queryClient } from './queryClient.ts'
import { reloadQuery } from './reloadQuery.ts'

const lists = { queryKey: [['attachment', 'list']] }

/**
 * For when files were stored, deleted or attached to a note. Long lists that are not mounted drop the pages that would
 * not be refetched: those may contain files that are gone.
 */
export function reloadFileLists(client: QueryClient = queryClient) {
  optimisticChanges(client).rebase(() =>
    client.setQueriesData({ ...lists, type: 'inactive' }, (list) =>
      isPaged(list) ? firstPages(list) : undefined,
    ),
  )
  void reloadQuery(client, lists.queryKey)
}
