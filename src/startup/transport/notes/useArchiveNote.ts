import { useMutation } from '@tanstack/react-query'
import { useApi } from '../api.tsx'
import { useInvalidateNotes } from './useInvalidateNotes.ts'

/** Puts a note into the archive, or back among the others. */
export function useArchiveNote() {
  const onSettled = useInvalidateNotes()
  return useMutation(useApi().note.archive.mutationOptions({ networkMode: 'always', onSettled }))
}
