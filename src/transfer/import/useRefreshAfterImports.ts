import { useQueryClient } from '@tanstack/react-query'
import { useEffect, useRef } from 'react'
import type { ImportJob } from '../../contracts/transfer/importJob.ts'
import { useApi } from '../../transport/api.tsx'
import { reloadFileLists } from '../../transport/fileLists.ts'
import { reloadAllNotes } from '../../transport/notes/noteListReload.ts'
import { isActive } from './importRules.ts'

/** Refetches notes, tags, files and settings when an import ends, and when the page unmounts after that or meanwhile. */
export function useRefreshAfterImports(jobs: readonly ImportJob[] | undefined) {
  const client = useQueryClient()
  const { config } = useApi()
  // Changes when a job ends, or its notes are deleted.
  const ended = jobs
    ?.filter((job) => !isActive(job) && job.importedNoteCount > 0)
    .map(({ id, status }) => id + status)
    .join()
  const isRunning = jobs?.some(isActive)
  const endedBefore = useRef<string>(undefined)
  useEffect(() => {
    endedBefore.current ??= ended
    // Long lists are cut to their first pages, and people would lose their place for nothing.
    if (ended === endedBefore.current && !isRunning) return
    return () => {
      void reloadAllNotes(client)
      reloadFileLists(client)
      // The home page no longer suggests an import.
      void client.invalidateQueries(config.get.queryFilter())
    }
  }, [client, config, ended, isRunning])
}
