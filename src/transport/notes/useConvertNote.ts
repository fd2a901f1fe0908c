import { useMutation, useQueryClient } from '@tanstack/react-query'
import { useApi } from '../api.tsx'
import { optimistic } from '../optimistic.ts'
import { noteChanged } from './noteChanged.ts'
import { showSavedNote } from './showSavedNote.ts'
import { useInvalidateNotes } from './useInvalidateNotes.ts'

/** Makes a note of a short note, or the other way round. */
export function useConvertNote() {
  const api = useApi()
  const client = useQueryClient()
  const settled = useInvalidateNotes()
  return useMutation(
    api.note.convert.mutationOptions(
      optimistic(client, {
        change: ({ id, toType: type, title }) =>
          noteChanged(client, api, id, title === undefined ? { type } : { type, title }),
        answered: (note) => showSavedNote(client, note),
        settled,
      }),
    ),
  )
}
