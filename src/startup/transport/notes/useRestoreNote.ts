import { useMutation } from '@tanstack/react-query'
import { useApi } from '../api.tsx'
import { useInvalidateNotes } from './useInvalidateNotes.ts'

/** Takes a note out of the trash. */
export function useRestoreNote() {
  const onSettled = useInvalidateNotes()
  return useMutation(useApi().note.restore.mutationOptions({ networkMode: 'always', onSettled }))
}
