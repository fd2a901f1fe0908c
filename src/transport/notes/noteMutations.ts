import { useMutation, useQueryClient } from '@tanstack/react-query'
import type { Note } from '../../contracts/notes/note.ts'
import { mergeList } from '../../platform/mergeList.ts'
import { trackEvent } from '../analytics.ts'
import { useApi } from '../api.tsx'
import { apiClient } from '../apiClient.ts'
import { reloadFileLists } from '../fileLists.ts'
import type { OptimisticChange } from '../OptimisticChanges.ts'
import { optimistic } from '../optimistic.ts'
import { prependToNoteLists } from './cachedNoteLists.ts'
import { afterChanges, mutateInTurn } from './inTurn.ts'
import {
  afterWriting,
  archiveNote,
  changeCurrent,
  convertNote,
  type NoteService,
  type Reporting,
  restoreNote,
  showing,
  trashNote,
  updateNote,
  withReporting,
} from './noteChanges.ts'
import { invalidateNotes } from './noteListReload.ts'
import { buildOptimisticNote, type CreateNote, type UpdateNote } from './optimisticNote.ts'

/** Creates and updates notes. Every cached list shows the new text at once. */
export function useNoteMutations(reporting?: Reporting) {
  const service = useNoteService()
  return {
    create: useMutation(withReporting(createNote(service), reporting)),
    update: useMutation(withReporting(updateNote(service), reporting)),
  }
}

export const useSaveEditedNote = (reporting?: Reporting) =>
  useMutation(withReporting(saveEditedNote(useNoteService()), reporting))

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

const useNoteService = (): NoteService => ({ api: useApi(), client: useQueryClient() })

export const createNote = (service: NoteService) => {
  const { api, client } = service
  return {
    ...api.note.create.mutationOptions<OptimisticChange>(),
    // What people do with its card meanwhile, such as deleting it, waits for its arrival.
    mutationFn: (input: CreateNote) =>
      afterChanges(input.id ?? '', () => apiClient.note.create.mutate(input)),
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

interface EditedNote extends UpdateNote {
  /** Throws if the edit must not replace the note as the service has it by now. */
  check: (current: Note) => void
  /** The files and links that the note had when the edit began. */
  readAttachmentIds: string[]
  readReferences: string[]
  references: string[]
}

/** Saves an edit that may have begun hours ago: without reading the note first, it would undo what was written since. */
export const saveEditedNote = (service: NoteService) => ({
  ...updateNote(service),
  mutationFn({ check, readAttachmentIds, attachmentIds, readReferences, references, ...edit }: EditedNote) {
    return changeCurrent(edit.id, (current) => {
      check(current)
      const files = current.attachments.map(({ id }) => id)
      const links = current.references.map(({ toNoteId }) => toNoteId)
      return {
        ...edit,
        attachmentIds: attachmentIds && mergeList(readAttachmentIds, files, attachmentIds),
        references: mergeList(readReferences, links, references),
      }
    })
  },
})

interface ChangeLatest {
  id: string
  change: Parameters<typeof changeCurrent>[1]
}

/** For a change that depends on the rest of the note: the local copy may be stale, and would undo newer changes. */
export const changeLatest = (service: NoteService) => ({
  mutationFn: ({ id, change }: ChangeLatest) => changeCurrent(id, change),
  ...showing(service),
})

/** Brings back what a note has said before. */
export const restoreVersion = (service: NoteService) => ({
  ...mutateInTurn(service.api.note.restoreVersion.mutationOptions()),
  ...showing(service),
})

/** Gives a note a link, changes that, or withdraws it. */
export const shareNote = (service: NoteService) => ({
  ...mutateInTurn(service.api.note.shareNote.mutationOptions()),
  ...showing(service),
})

/** Puts a note on its owner's blog, or takes it off. */
export const publishNote = (service: NoteService) => ({
  ...mutateInTurn(service.api.note.setProfilePublication.mutationOptions()),
  ...showing(service),
})

/** Deletes the notes in the trash, with their files if asked. */
export const emptyTrash = (service: NoteService) =>
  service.api.note.emptyTrash.mutationOptions({
    onSettled() {
      void invalidateNotes(service.client)
      reloadFileLists(service.client)
    },
  })
