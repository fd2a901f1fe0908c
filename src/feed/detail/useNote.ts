import { type InfiniteData, useQuery, useQueryClient } from '@tanstack/react-query'
import { toLegacyNote } from '../../contracts/legacyNote.ts'
import type { NoteListPage } from '../../contracts/note.ts'
import { useApi } from '../../transport/api.tsx'

const mostTries = 3

/** One note. Who comes from a list that holds it sees it before the service has answered. */
export function useNote(id: string) {
  const api = useApi()
  const client = useQueryClient()
  const findListed = () =>
    client
      .getQueriesData<Partial<InfiniteData<NoteListPage>>>(api.note.list.pathFilter())
      .flatMap(([, list]) => list?.pages ?? [])
      .flatMap(({ items }) => items)
      .find((note) => note.id === id)
  const { data, error, ...query } = useQuery(
    api.note.get.queryOptions(
      { id },
      {
        placeholderData: findListed,
        select: toLegacyNote,
        retry: (failures, { data }) => data?.code !== 'NOT_FOUND' && failures < mostTries,
      },
    ),
  )
  return { note: data, isMissing: error?.data?.code === 'NOT_FOUND', ...query }
}
