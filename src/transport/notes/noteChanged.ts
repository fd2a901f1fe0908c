import type { QueryClient } from '@tanstack/react-query'
import type { Note } from '../../contracts/note.ts'
import type { useApi } from '../api.tsx'
import type { OptimisticChange } from '../OptimisticChanges.ts'
import { mapNoteLists } from './noteLists.ts'

/** Gives a note other values wherever it is cached. In the trash, it stands in no list until they load again. */
export const noteChanged = (
  client: QueryClient,
  api: ReturnType<typeof useApi>,
  id: string,
  values: Partial<Note>,
): OptimisticChange => ({
  queries: [api.note.get.queryFilter({ id }), api.note.list.pathFilter()],
  apply() {
    client.setQueryData(api.note.get.queryKey({ id }), (note) => note && { ...note, ...values })
    mapNoteLists(client, api.note.list.pathKey(), (notes) =>
      values.trashed
        ? notes.filter((note) => note.id !== id)
        : notes.map((note) => (note.id === id ? { ...note, ...values } : note)),
    )
  },
})
