import { useMutation, useQueryClient } from '@tanstack/react-query'
import { useApi } from '../../../../transport/api.tsx'
import { reloadAllNotes } from '../../../../transport/notes/reloadAllNotes.ts'
import { optimistic } from '../../../../transport/optimistic.ts'
import { renameTagPaths } from './renameTagPaths.ts'

/** A function that has the notes on screen load again. Where their texts were rewritten, the oldest must too. */
function useInvalidateTagData({ rewritesNotes = false } = {}) {
  const api = useApi()
  const client = useQueryClient()
  return () => {
    void client.invalidateQueries({ ...api.tag.tree.pathFilter(), refetchType: 'none' })
    void (rewritesNotes ? reloadAllNotes(client) : client.invalidateQueries(api.note.list.pathFilter()))
  }
}

export function useRenameTag() {
  const { tag } = useApi()
  const client = useQueryClient()
  const options = optimistic(client, {
    change: ({ id, newName }: { id: string; newName: string }) => ({
      queries: [tag.tree.pathFilter()],
      apply: () =>
        client.setQueryData(tag.tree.queryKey(), (tags) => {
          const path = tags?.find((one) => one.id === id)?.path
          if (!path) return tags
          return renameTagPaths(tags, path, path.slice(0, path.lastIndexOf('/') + 1) + newName)
        }),
    }),
    settled: useInvalidateTagData({ rewritesNotes: true }),
  })
  return useMutation(tag.rename.mutationOptions(options))
}

export const useDeleteTag = () =>
  useMutation(
    useApi().tag.delete.mutationOptions({ onSettled: useInvalidateTagData({ rewritesNotes: true }) }),
  )

export const useSetTagIcon = () =>
  useMutation(useApi().tag.setIcon.mutationOptions({ onSettled: useInvalidateTagData() }))

export const useReorderTags = () =>
  useMutation(useApi().tag.reorder.mutationOptions({ onSettled: useInvalidateTagData() }))
