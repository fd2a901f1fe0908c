import { type MutationKey, useQuery, useQueryClient } from '@tanstack/react-query'
import { joinFolderPath, parentFolderPath, type ResourceFolder } from '../../contracts/files/resource.ts'
import { useApi, useApiClient } from '../../transport/api.tsx'
import { unlessGone } from '../../transport/isNotFound.ts'
import { optimisticChanges } from '../../transport/optimistic.ts'
import { type Patch, patchFolder, patchFolderAway } from './resourcePatches.ts'
import { useResourceChange } from './useResourceChange.ts'

/** All folders of the user in one list. */
export function useResourceFolders(enabled = true) {
  const client = useQueryClient()
  const { tree } = useApi().resourceFolder
  return useQuery(
    tree.queryOptions(undefined, {
      enabled,
      // Another window may have renamed, moved or deleted them.
      refetchOnWindowFocus: 'always',
      structuralSharing(shown, now) {
        const before = optimisticChanges(client).serverData(tree.queryKey()) ?? shown
        return isFolders(before) && isFolders(now) ? withKnownFolders(before, now) : now
      },
    }),
  )
}

const isFolders = (data: unknown): data is ResourceFolder[] => Array.isArray(data)

/** Unchanged folders stay the same objects. New ones keep their `optimisticKey`, which the service doesn't know. */
function withKnownFolders(before: ResourceFolder[], now: ResourceFolder[]): ResourceFolder[] {
  const known = new Map(before.map((folder) => [folder.id, folder]))
  return now.map((folder) => {
    const old = known.get(folder.id)
    if (!old || old === folder) return folder
    const kept = old.optimisticKey ? { ...folder, optimisticKey: old.optimisticKey } : folder
    return JSON.stringify(old) === JSON.stringify(kept) ? old : kept
  })
}

interface NewFolder {
  name: string
  /** The root is the empty path. */
  parentPath: string
  /** From `newOptimisticId`. The folder can be used under this id at once. */
  optimisticId: string
}

export function useCreateFolder() {
  const { resourceFolder } = useApiClient()
  return useResourceChange({
    mutationKey: useApi().resourceFolder.create.mutationKey(),
    begin({ name, parentPath, optimisticId }: NewFolder, cache) {
      const folder: ResourceFolder = {
        id: optimisticId,
        optimisticKey: optimisticId,
        name,
        path: joinFolderPath(parentPath, name),
        sortOrder: 0,
        createdAt: new Date().toISOString(),
      }
      return {
        patch: (state) => ({ ...state, folders: [...state.folders, folder] }),
        confirm(created: ResourceFolder) {
          cache.alias(optimisticId, created.id)
          return (state) => ({
            ...state,
            // The folders may have loaded since, with this one.
            folders: [
              ...state.folders.filter(({ id }) => id !== created.id),
              { ...created, optimisticKey: optimisticId },
            ],
          })
        },
      }
    },
    send: ({ name, parentPath }) => resourceFolder.create.mutate({ name, parentPath }),
  })
}

export function useRenameFolder() {
  const { resourceFolder } = useApiClient()
  return useFolderMutation(useApi().resourceFolder.rename.mutationKey(), {
    change: ({ name }: { id: string; name: string }) => rename(name),
    send: (input) => resourceFolder.rename.mutate(input),
  })
}

export function useMoveFolder() {
  const { resourceFolder } = useApiClient()
  return useFolderMutation(useApi().resourceFolder.move.mutationKey(), {
    change:
      ({ newParentPath }: { id: string; newParentPath: string }) =>
      (folder) => ({ ...folder, path: joinFolderPath(newParentPath, folder.name) }),
    send: (input) => resourceFolder.move.mutate(input),
  })
}

export function useDeleteFolder() {
  const { resourceFolder } = useApiClient()
  return useResourceChange({
    mutationKey: useApi().resourceFolder.delete.mutationKey(),
    begin: ({ id }: { id: string }, cache) => ({
      patch: (state) => patchFolderAway(state, cache.viewId(id)),
    }),
    send: ({ id }, cache) => resourceFolder.delete.mutate({ id: cache.resolve(id) }).catch(unlessGone),
  })
}

const rename =
  (name: string) =>
  (folder: ResourceFolder): ResourceFolder => ({
    ...folder,
    name,
    path: joinFolderPath(parentFolderPath(folder.path), name),
  })

interface FolderMutation<Input> {
  change: (input: Input) => (folder: ResourceFolder) => ResourceFolder
  /** Gets the input with the service's id. */
  send: (input: Input) => Promise<ResourceFolder>
}

/** Renames or moves a folder. The paths of its subfolders follow. */
function useFolderMutation<Input extends { id: string }>(
  mutationKey: MutationKey,
  { change, send }: FolderMutation<Input>,
) {
  return useResourceChange({
    mutationKey,
    begin(input: Input, cache) {
      const patchWith =
        (changed: (folder: ResourceFolder) => ResourceFolder): Patch =>
        (state) =>
          patchFolder(state, cache.viewId(input.id), changed)
      return {
        patch: patchWith(change(input)),
        confirm: (answer: ResourceFolder) => patchWith((folder) => ({ ...folder, ...answer })),
      }
    },
    send: (input, cache) => send({ ...input, id: cache.resolve(input.id) }),
  })
}
