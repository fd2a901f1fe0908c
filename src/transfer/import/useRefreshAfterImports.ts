import { useQueryClient } from '@tanstack/react-query'
import { useEffect } from 'react'
import type { ImportJob } from '../../contracts/transfer/importJob.ts'
import { emitTagsRefresh } from '../../transport/event.ts'
import { reloadFileLists } from '../../transport/fileLists.ts'
import { reloadAllNotes } from '../../transport/notes/noteListReload.ts'
import { isActive } from './importRules.ts'

/** Shows imported notes, tags and files elsewhere: when an import ends, and when the user leaves the page. */
export function useRefreshAfterImports(jobs: readonly ImportJob[] | undefined) {
  const client = useQueryClient()
  // Changes when a job ends, or its notes are deleted.
  const ended = jobs
    ?.filter((job) => !isActive(job) && job.importedNoteCount > 0)
    .map(({ id, status }) => id + status)
    .join()
  useEffect(() => {
    if (ended === undefined) return
    return () => {
      emitTagsRefresh()
      void reloadAllNotes(client)
      reloadFileLists(client)
    }
  }, [client, ended])
}
