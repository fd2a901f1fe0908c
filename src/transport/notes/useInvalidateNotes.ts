import { useQueryClient } from '@tanstack/react-query'
import { useCallback } from 'react'
import { useApi } from '../api.tsx'
import { emitTagsRefresh } from './tagsRefresh.ts'

/** A function that has every list of notes and the tags load again. */
export function useInvalidateNotes(tellOthers = false) {
  const api = useApi()
  const client = useQueryClient()
  return useCallback(() => {
    void client.invalidateQueries(api.note.list.pathFilter())
    void client.invalidateQueries(api.tag.tree.pathFilter())
    if (tellOthers) emitTagsRefresh()
  }, [api, client, tellOthers])
}
