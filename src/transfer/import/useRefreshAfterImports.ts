import { useQueryClient } from '@tanstack/react-query'
import { useEffect, useEffectEvent, useRef } from 'react'
import type { ImportJob } from '../../contracts/transfer/importJob.ts'
import { reloadAllNotes } from '../../stores/notes/reloadAllNotes.ts'
import { useApi } from '../../transport/api.tsx'
import { reloadFileLists } from '../../transport/fileLists.ts'
import { isActive } from './importRules.ts'

/** Refetches notes, tags, files and settings when an import ends, and when the page unmounts meanwhile. */
export function useRefreshAfterImports(jobs: readonly ImportJob[] | undefined) {
  const client = useQueryClient()
  const { config } = useApi()
  const refresh = useEffectEvent(() => {
    void reloadAllNotes(client)
    reloadFileLists(client)
    // The home page no longer suggests an import.
    void client.invalidateQueries(config.get.queryFilter())
  })

  // Changes when a job ends, or its notes are deleted.
  const ended = jobs
    ?.filter((job) => !isActive(job) && job.importedNoteCount + job.importedAssetCount > 0)
    .map(({ id, status }) => id + status)
    .join()
  const endedBefore = useRef(ended)
  useEffect(() => {
    // Long lists are cut to their first pages, and people would lose their place for nothing.
    if (endedBefore.current !== undefined && endedBefore.current !== ended) refresh()
    endedBefore.current = ended
  }, [ended])

  const leave = useEffectEvent(() => {
    if (jobs?.some(({ status }) => status === 'IMPORT_QUEUED' || status === 'IMPORTING')) refresh()
  })
  useEffect(() => () => leave(), [])
}
