import { useMutation, useQueryClient } from '@tanstack/react-query'
import { useApi, useApiClient } from '../../transport/api.tsx'
import { reloadFileLists } from '../../transport/fileLists.ts'
import { unlessGone } from '../../transport/isNotFound.ts'
import { invalidateNotes } from '../../transport/notes/noteListReload.ts'
import { mostChanged } from './attachments.ts'
import { sendInParts } from './sendInParts.ts'
import { useResourceCache } from './useResourceChange.ts'

/** What a deletion has taken along. */
interface Deletion {
  fileIds: string[]
  noteIds?: string[]
  /** Of folders. */
  paths?: string[]
}

/** Takes back a deletion: others can open the links of its files and notes again, unlike after restoring them from the trash. */
export function useUndoDeletion() {
  const { attachment, note, resourceFolder } = useApiClient()
  const { tree } = useApi().resourceFolder
  const client = useQueryClient()
  const cache = useResourceCache()
  return useMutation({
    mutationKey: [['attachment', 'undo']],
    meta: { isQuiet: true },
    scope: { id: 'resource-management' },
    async mutationFn({ fileIds, noteIds = [], paths = [] }: Deletion) {
      if (paths.length > 0) await resourceFolder.restore.mutate({ paths })
      const stored = fileIds.map((id) => cache.resolve(id))
      await sendInParts(stored, mostChanged, (ids) => attachment.restore.mutate({ ids, isUndo: true }))
      const restoreNote = (id: string) => note.restore.mutate({ id, isUndo: true }).catch(unlessGone)
      await sendInParts(noteIds, mostChanged, (ids) => Promise.all(ids.map(restoreNote)))
    },
    onSettled(_answer, _error, { noteIds = [] }) {
      reloadFileLists(client)
      if (noteIds.length > 0) void invalidateNotes()
      return client.invalidateQueries({ queryKey: tree.queryKey() })
    },
  }).mutateAsync
}
