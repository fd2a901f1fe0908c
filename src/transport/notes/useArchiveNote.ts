import { useMutation, useQueryClient } from '@tanstack/react-query'
import type { Note } from '../../contracts/note.ts'
import { useApi } from '../api.tsx'
import { optimisticChanges } from '../optimistic.ts'
import { showSavedNote } from './showSavedNote.ts'
import { useInvalidateNotes } from './useInvalidateNotes.ts'

/** Puts a note into the archive, or back among the others. */
export function useArchiveNote() {
  const client = useQueryClient()
  const onSettled = useInvalidateNotes()
  const onSuccess = (note: Note) => optimisticChanges(client).show(() => showSavedNote(client, note))
  return useMutation(useApi().note.archive.mutationOptions({ networkMode: 'always', onSuccess, onSettled }))
}
