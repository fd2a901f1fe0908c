import { useQueryClient } from '@tanstack/react-query'
import { useCallback } from 'react'
import { invalidateNotes } from '../transport/notes/noteListReload.ts'

export const invalidateNoteQueries = () => void invalidateNotes()

export function useInvalidateNotes() {
  const client = useQueryClient()
  return useCallback(() => void invalidateNotes(client), [client])
}
