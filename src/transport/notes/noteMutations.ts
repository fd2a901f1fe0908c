import { useMutation, useQueryClient } from '@tanstack/react-query'
import { useCallback } from 'react'
import { useApi } from '../api.tsx'
import {
  archiveNote,
  convertNote,
  createNote,
  emptyTrash,
  invalidateNotes,
  type NoteService,
  type Reporting,
  restoreNote,
  shareNote,
  trashNote,
  updateNote,
  withReporting,
} from './noteChanges.ts'

/** Creates and updates notes. Every cached list shows the new text at once. */
export function useNoteMutations(reporting?: Reporting) {
  const service = useNoteService()
  return {
    create: useMutation(withReporting(createNote(service), reporting)),
    update: useMutation(withReporting(updateNote(service), reporting)),
  }
}

export const useConvertNote = (reporting?: Reporting) =>
  useMutation(withReporting(convertNote(useNoteService()), reporting))

export const useTrashNote = (reporting?: Reporting) =>
  useMutation(withReporting(trashNote(useNoteService()), reporting))

export const useRestoreNote = (reporting?: Reporting) =>
  useMutation(withReporting(restoreNote(useNoteService()), reporting))

export const useArchiveNote = (reporting?: Reporting) =>
  useMutation(withReporting(archiveNote(useNoteService()), reporting))

export const useShareNote = (reporting?: Reporting) =>
  useMutation(withReporting(shareNote(useNoteService()), reporting))

export const useEmptyTrash = (reporting?: Reporting) =>
  useMutation(withReporting(emptyTrash(useNoteService()), reporting))

/** Returns a function that refetches all note lists and the tags. */
export function useInvalidateNotes(refreshTags = false) {
  const { api, client } = useNoteService()
  return useCallback(() => invalidateNotes({ api, client }, refreshTags), [api, client, refreshTags])
}

const useNoteService = (): NoteService => ({ api: useApi(), client: useQueryClient() })
