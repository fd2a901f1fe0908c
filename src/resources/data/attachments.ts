import type { MutationKey } from '@tanstack/react-query'
import { type Attachment, copyName } from '../../contracts/files/resource.ts'
import { useApi, useApiClient } from '../../transport/api.tsx'
import { invalidateNotes } from '../../transport/notes/noteListReload.ts'
import { newOptimisticId } from './optimisticIds.ts'
import type { ResourceOptimisticCache } from './ResourceOptimisticCache.ts'
import { cachedFiles, type Patch, patchResourceLists } from './resourcePatches.ts'
import { PartlyRefused, sendInParts } from './sendInParts.ts'
import { type OptimisticResourceChange, useResourceChange } from './useResourceChange.ts'

/** The service's limits per request, for changes and copies. */
export const mostChanged = 200
const mostCopied = 50

interface Ids {
  ids: string[]
}

interface Removal {
  /** Moves the notes of the files to the trash too. */
  alsoDeleteNotes?: boolean
}

export function useRenameAttachment() {
  const { attachment } = useApiClient()
  return useResourceChange({
    mutationKey: useApi().attachment.rename.mutationKey(),
    begin: ({ id, name }: { id: string; name: string }, cache) => ({
      patch: (state) => patchResourceLists(state, [cache.viewId(id)], (file) => ({ ...file, name })),
      confirm: (renamed: Attachment) => (state) => patchResourceLists(state, [renamed.id], () => renamed),
    }),
    send: ({ id, name }, cache) => attachment.rename.mutate({ id: cache.resolve(id), name }),
  })
}

export function useDeleteAttachment() {
  const { attachment } = useApiClient()
  return useResourceMutation(useApi().attachment.delete.mutationKey(), {
    change: () => trash,
    async send([id = ''], { alsoDeleteNotes }: { id: string } & Removal) {
      await attachment.delete.mutate({ id, alsoDeleteNotes })
      if (alsoDeleteNotes) void invalidateNotes()
    },
  })
}

export function useDeleteAttachments() {
  const { attachment } = useApiClient()
  return useResourceMutation(useApi().attachment.deleteMany.mutationKey(), {
    change: () => trash,
    async send(ids, { alsoDeleteNotes }: Ids & Removal) {
      const gone = await attachment.deleteMany.mutate({ ids, alsoDeleteNotes })
      if (alsoDeleteNotes) void invalidateNotes()
      return gone
    },
  })
}

export function useMoveAttachments() {
  const { attachment } = useApiClient()
  return useResourceMutation(useApi().attachment.move.mutationKey(), {
    change:
      ({ folderId }: Ids & { folderId: string | null }, cache) =>
      (file) => ({ ...file, folderId: folderId ? cache.viewId(folderId) : null }),
    send: (ids, { folderId }, cache) =>
      attachment.move.mutate({ ids, folderId: folderId ? cache.resolve(folderId) : null }),
  })
}

export function useRestoreAttachments() {
  const { attachment } = useApiClient()
  return useResourceMutation(useApi().attachment.restore.mutationKey(), {
    change: () => (file) => ({ ...file, trashed: false }),
    send: (ids, _input: Ids) => attachment.restore.mutate({ ids }),
  })
}

/** Deletes files in the trash for good. */
export function usePurgeAttachments() {
  const { attachment } = useApiClient()
  return useResourceMutation(useApi().attachment.purge.mutationKey(), {
    change: () => () => null,
    send: (ids, _input: Ids) => attachment.purge.mutate({ ids }),
  })
}

/** Deletes all files in the trash for good, also those that have not loaded. */
export function useEmptyAttachmentTrash() {
  const { attachment } = useApiClient()
  return useResourceChange<void, { kept: number }>({
    mutationKey: useApi().attachment.emptyTrash.mutationKey(),
    begin: () => ({
      patch(state) {
        const trashed = cachedFiles(state.lists).filter((file) => file.trashed)
        return patchResourceLists(
          state,
          trashed.map(({ id }) => id),
          () => null,
        )
      },
    }),
    send: () => attachment.emptyTrash.mutate(),
  })
}

export function useDuplicateAttachments() {
  const { attachment } = useApiClient()
  return useResourceChange({
    mutationKey: useApi().attachment.duplicate.mutationKey(),
    begin: ({ ids }: Ids, cache) => beginCopies(ids, cache),
    async send({ ids }, cache) {
      const originals = ids.map((id) => cache.resolve(id))
      const answers = await sendInParts(originals, mostCopied, (part) =>
        attachment.duplicate.mutate({ ids: part }),
      )
      return answers.flatMap(({ items }) => items)
    },
  })
}

function beginCopies(ids: string[], cache: ResourceOptimisticCache): OptimisticResourceChange<Attachment[]> {
  const copyIds = ids.map(newOptimisticId)
  const createdAt = new Date().toISOString()
  const add =
    (copies: Attachment[]): Patch =>
    (state) =>
      patchResourceLists(state, [], (file) => file, copies)
  return {
    patch(state) {
      const files = new Map(cachedFiles(state.lists).map((file) => [file.id, file]))
      const copies = ids.flatMap((id, index) => {
        const original = files.get(cache.viewId(id))
        if (!original) return []
        return {
          ...original,
          id: copyIds[index] ?? '',
          name: copyName(original.name),
          noteId: null,
          createdAt,
        }
      })
      return add(copies)(state)
    },
    confirm(copies) {
      // The service skips missing files: then copies can't be matched to their originals.
      if (copies.length === ids.length) {
        for (const [index, { id }] of copies.entries()) cache.alias(copyIds[index] ?? '', id)
      }
      return add(copies)
    },
  }
}

const trash = (file: Attachment): Attachment => ({ ...file, trashed: true })

interface FileMutation<Input, Answer> {
  /** Returns the changed file, or null if it is removed. */
  change: (input: Input, cache: ResourceOptimisticCache) => (file: Attachment) => Attachment | null
  /** Called with the service's ids, up to its limit per request. */
  send: (ids: string[], input: Input, cache: ResourceOptimisticCache) => Promise<Answer>
}

/** A mutation that changes all of its files in the same way. */
function useResourceMutation<Input extends Ids | { id: string }, Answer>(
  mutationKey: MutationKey,
  { change, send }: FileMutation<Input, Answer>,
) {
  return useResourceChange({
    mutationKey,
    begin(input: Input, cache) {
      const changing =
        (ids: string[]): Patch =>
        (state) =>
          patchResourceLists(
            state,
            ids.map((id) => cache.viewId(id)),
            change(input, cache),
          )
      return {
        patch: changing(idsOf(input)),
        keep: (error) => (error instanceof PartlyRefused ? changing(error.acceptedIds) : undefined),
      }
    },
    send: (input, cache) =>
      sendInParts(
        idsOf(input).map((id) => cache.resolve(id)),
        mostChanged,
        (ids) => send(ids, input, cache),
      ),
  })
}

const idsOf = (input: Ids | { id: string }) => ('ids' in input ? input.ids : [input.id])
