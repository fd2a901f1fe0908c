import { useMutation, useQueryClient } from '@tanstack/react-query'
import type { Note } from '../../contracts/note.ts'
import { useApi } from '../api.tsx'
import { optimistic } from '../optimistic.ts'
import { mapNoteLists } from './noteLists.ts'
import { showSavedNote } from './showSavedNote.ts'
import { useInvalidateNotes } from './useInvalidateNotes.ts'

/** Moves a note to the trash. */
export function useTrashNote() {
  const api = useApi()
  const client = useQueryClient()
  const options = optimistic(client, {
    change: ({ id }: { id: string }) => ({
      queries: [api.note.list.pathFilter()],
      apply: () =>
        mapNoteLists(client, api.note.list.pathKey(), (notes) => notes.filter((note) => note.id !== id)),
    }),
    answered: (note: Note) => showSavedNote(client, note),
    settled: useInvalidateNotes(),
  })
  return useMutation(api.note.trash.mutationOptions(options))
}
