import { useQueryClient } from '@tanstack/react-query'
import { useCallback } from 'react'
import { useApi } from '../api.tsx'
import { type NoteListQuery, withListDefaults } from './noteListQuery.ts'

/** A function that loads a page of notes, or answers the cached one while it is fresh. */
export function useFetchNoteList(query: NoteListQuery = {}) {
  const api = useApi()
  const client = useQueryClient()
  // biome-ignore lint/correctness/useExhaustiveDependencies: callers write the query anew for each render, and an effect that depends on the function would load without end
  return useCallback(
    () => client.query(api.note.list.queryOptions(withListDefaults(query))),
    [api, client, JSON.stringify(query)],
  )
}
