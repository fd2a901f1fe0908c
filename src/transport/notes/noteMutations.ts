import { useMutation, useQueryClient } from '@tanstack/react-query'
import { useCallback } from 'react'
import type { Note } from '../../contracts/notes/note.ts'
import { trackEvent } from '../analytics.ts'
import { useApi } from '../api.tsx'
import { reloadFileLists } from '../fileLists.ts'
import type { OptimisticChange } from '../OptimisticChanges.ts'
import { optimistic } from '../optimistic.ts'
import { prependToNoteLists } from './cachedNoteLists.ts'
import { mutateInTurn } from './inTurn.ts'
import {
  afterWriting,
  archiveNote,
  convertNote,
  invalidateNotes,
  type NoteService,
  type Reporting,
  restoreNote,
  showing,
  trashNote,
  updateNote,
  withReporting,
} from './noteChanges.ts'
import { buildOptimisticNote, type CreateNote } from './optimisticNote.ts'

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

export const createNote = (service: NoteService) => {
  const { api, client } = service
  return {
    ...api.note.create.mutationOptions<OptimisticChange>(),
    ...optimistic(client, {
      change(input: CreateNote) {
        const note = buildOptimisticNote(input)
        return {
          queries: [api.note.list.pathFilter()],
          apply: () => prependToNoteLists(client, api.note.list.pathKey(), note),
        }
      },
      ...afterWriting(service),
    }),
    onSuccess: (_note: Note, { type }: CreateNote) =>
      trackEvent('feature_used', { feature_id: type === 'QUENZ' ? 'quenzs' : 'notes' }),
  }
}

/** Gives a note a link, changes that, or withdraws it. */
export const shareNote = (service: NoteService) => ({
  ...mutateInTurn(service.api.note.shareNote.mutationOptions()),
  ...showing(service),
})

/** Puts a note on its owner's blog, or takes it off. */
export const publishNote = (service: NoteService) => ({
  ...service.api.note.setProfilePublication.mutationOptions(),
  ...showing(service),
})

/** Deletes the notes in the trash, with their files if asked. */
export const emptyTrash = (service: NoteService) =>
  service.api.note.emptyTrash.mutationOptions({
    onSettled() {
      invalidateNotes(service)
      reloadFileLists(service.client)
    },
  })
