import { useMutation, useQueryClient } from '@tanstack/react-query'
import { useCallback } from 'react'
import type { Note } from '../../contracts/notes/note.ts'
import { trackEvent } from '../analytics.ts'
import { useApi } from '../api.tsx'
import { emitTagsRefresh } from '../event.ts'
import { reloadFileLists } from '../fileLists.ts'
import type { OptimisticChange } from '../OptimisticChanges.ts'
import { optimistic, optimisticChanges } from '../optimistic.ts'
import { mapNoteLists, prependToNoteLists, showSavedNote } from './cachedNoteLists.ts'
import { mutateInTurn } from './inTurn.ts'
import {
  buildOptimisticNote,
  type CreateNote,
  optimisticUpdate,
  optimisticValues,
  type UpdateNote,
} from './optimisticNote.ts'

/** Creates and updates notes. Every cached list shows the new text at once. */
export function useNoteMutations() {
  const api = useApi()
  const client = useQueryClient()
  const invalidate = useInvalidateNotes(true)
  const onSettled = ({ deferInvalidation, attachmentIds }: CreateNote | UpdateNote) => {
    if (!deferInvalidation) invalidate()
    if (attachmentIds) reloadFileLists(client)
  }
  const onSuccess = (note: Note, { optimisticContent }: CreateNote | UpdateNote) =>
    showSavedNote(client, { ...note, content: optimisticContent ?? note.content })

  const create = useMutation({
    ...api.note.create.mutationOptions<OptimisticChange>(),
    ...optimistic(client, {
      change(input: CreateNote) {
        const note = buildOptimisticNote(input)
        return {
          queries: [api.note.list.pathFilter()],
          apply: () => prependToNoteLists(client, api.note.list.pathKey(), note),
        }
      },
      onSuccess,
      onSettled,
    }),
    onSuccess: (_note, { type }) =>
      trackEvent('feature_used', { feature_id: type === 'QUENZ' ? 'quenzs' : 'notes' }),
  })

  const update = useMutation({
    ...mutateInTurn(api.note.update.mutationOptions<OptimisticChange>()),
    ...optimistic(client, {
      change: (input: UpdateNote) => optimisticUpdate(client, api, input.id, optimisticValues(input)),
      onSuccess,
      onSettled,
    }),
  })

  return { create, update }
}

/** Turns a short note into a note, or the other way round. */
export function useConvertNote() {
  const api = useApi()
  const client = useQueryClient()
  const onSettled = useInvalidateNotes()
  const options = api.note.convert.mutationOptions(
    optimistic(client, {
      change: ({ id, toType: type, title }) =>
        optimisticUpdate(client, api, id, title === undefined ? { type } : { type, title }),
      onSuccess: (note) => showSavedNote(client, note),
      onSettled,
    }),
  )
  return useMutation(mutateInTurn(options))
}

export function useTrashNote() {
  const api = useApi()
  const client = useQueryClient()
  const options = optimistic(client, {
    change: ({ id }: { id: string }) => ({
      queries: [api.note.list.pathFilter()],
      apply: () =>
        mapNoteLists(client, api.note.list.pathKey(), (notes) => notes.filter((note) => note.id !== id)),
    }),
    onSuccess: (note: Note) => showSavedNote(client, note),
    onSettled: useInvalidateNotes(),
  })
  return useMutation(mutateInTurn(api.note.trash.mutationOptions(options)))
}

/** Moves a note out of the trash. */
export const useRestoreNote = () =>
  useMutation(mutateInTurn(useApi().note.restore.mutationOptions(useShowSavedNote())))

/** Moves a note into the archive, or out of it. */
export const useArchiveNote = () =>
  useMutation(mutateInTurn(useApi().note.archive.mutationOptions(useShowSavedNote())))

/** Deletes the notes in the trash, with their files if asked. */
export function useEmptyTrash() {
  const client = useQueryClient()
  const invalidateNotes = useInvalidateNotes()
  return useMutation(
    useApi().note.emptyTrash.mutationOptions({
      onSettled() {
        invalidateNotes()
        reloadFileLists(client)
      },
    }),
  )
}

/** For mutations that show their result once the service has responded. */
function useShowSavedNote() {
  const client = useQueryClient()
  return {
    onSuccess: (note: Note) => optimisticChanges(client).rebase(() => showSavedNote(client, note)),
    onSettled: useInvalidateNotes(),
  }
}

/** Returns a function that refetches all note lists and the tags. */
export function useInvalidateNotes(refreshTags = false) {
  const api = useApi()
  const client = useQueryClient()
  return useCallback(() => {
    void client.invalidateQueries(api.note.list.pathFilter())
    void client.invalidateQueries(api.tag.tree.pathFilter())
    if (refreshTags) emitTagsRefresh()
  }, [api, client, refreshTags])
}
