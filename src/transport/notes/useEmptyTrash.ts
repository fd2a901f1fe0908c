import { useMutation, useQueryClient } from '@tanstack/react-query'
import { useApi } from '../api.tsx'
import { useInvalidateNotes } from './useInvalidateNotes.ts'

/** Removes the notes in the trash for good, if asked with their files. */
export function useEmptyTrash() {
  const client = useQueryClient()
  const invalidateNotes = useInvalidateNotes()
  return useMutation(
    useApi().note.emptyTrash.mutationOptions({
      networkMode: 'always',
      onSettled() {
        invalidateNotes()
        void client.invalidateQueries({ queryKey: [['attachment', 'list']] })
      },
    }),
  )
}
