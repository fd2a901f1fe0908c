import { useMutation, useQueryClient } from '@tanstack/react-query'
import type { Note } from '../../contracts/note.ts'
import { trackEvent } from '../analytics.ts'
import { useApi } from '../api.tsx'
import type { OptimisticChange } from '../OptimisticChanges.ts'
import { optimistic } from '../optimistic.ts'
import { buildOptimisticNote } from './buildOptimisticNote.ts'
import { noteChanged } from './noteChanged.ts'
import { prependToNoteLists } from './noteLists.ts'
import type { CreateNote, UpdateNote } from './noteWrites.ts'
import { showSavedNote } from './showSavedNote.ts'
import { useInvalidateNotes } from './useInvalidateNotes.ts'

/** Writes notes. Every cached list shows the new text at once. */
export function useNoteMutations() {
  const api = useApi()
  const client = useQueryClient()
  const invalidate = useInvalidateNotes(true)
  const settled = ({ deferInvalidation }: CreateNote | UpdateNote) => {
    if (!deferInvalidation) invalidate()
  }
  const answered = (note: Note, { optimisticContent }: CreateNote | UpdateNote) =>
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
      answered,
      settled,
    }),
    onSuccess: (_note, { type }) =>
      trackEvent('feature_used', { feature_id: type === 'QUENZ' ? 'quenzs' : 'notes' }),
  })

  const update = useMutation({
    ...api.note.update.mutationOptions<OptimisticChange>(),
    ...optimistic(client, {
      change: (input: UpdateNote) => noteChanged(client, api, input.id, shownValues(input)),
      answered,
      settled,
    }),
  })

  return { create, update }
}

/** What an update shows at once. The rest of it, such as tags and files, comes with the service's answer. */
function shownValues(input: UpdateNote): Partial<Note> {
  const values: Partial<Note> = { updatedAt: new Date().toISOString() }
  if (input.content !== undefined) values.content = input.optimisticContent ?? input.content
  if (input.title !== undefined) values.title = input.title
  if (input.isTop !== undefined) values.isTop = input.isTop
  if (input.archived !== undefined) values.archived = input.archived
  if (input.trashed !== undefined) values.trashed = input.trashed
  return values
}
