import { useMutation, useQueryClient } from '@tanstack/react-query'
import type { Note } from '../../contracts/note.ts'
import { useApi } from '../api.tsx'
import { optimisticChanges } from '../optimistic.ts'
import { showSavedNote } from './showSavedNote.ts'
import { useInvalidateNotes } from './useInvalidateNotes.ts'

/** Takes a note out of the trash. */
export function useRestoreNote() {
  const client = useQueryClient()
  const onSettled = useInvalidateNotes()
  const onSuccess = (note: Note) => optimisticChanges(client).show(() => showSavedNote(client, note))
  return useMutation(useApi().note.restore.mutationOptions({ networkMode: 'always', onSuccess, onSettled }))
}
