import type { QueryClient } from '@tanstack/react-query'
import { when } from 'mobx'
import { firstPages } from '../../transport/longLists.ts'
import { invalidateNotes, isNotePages } from '../../transport/notes/noteListReload.ts'
import { optimisticChanges } from '../../transport/optimistic.ts'
import { RootStore } from '../RootStore.ts'
import { QuenzoStore } from './QuenzoStore.ts'

/**
 * For when any note may have changed. Long lists drop the pages that would not be refetched; those load again on scroll. While
 * people select notes, that waits: those on the dropped pages would no longer be selected. Resolves when the mounted lists have
 * loaded.
 */
export async function reloadAllNotes(client: QueryClient) {
  const store = RootStore.Get(QuenzoStore)
  if (store.isMultiSelectMode) {
    when(
      () => !store.isMultiSelectMode,
      () => void reloadAllNotes(client),
    )
    return invalidateNotes(client)
  }
  optimisticChanges(client).rebase(() =>
    client.setQueriesData({ queryKey: [['note', 'list']] }, (list) =>
      isNotePages(list) ? firstPages(list) : undefined,
    ),
  )
  void client.invalidateQueries({ queryKey: [['note', 'get']] })
  await invalidateNotes(client)
}
