import { useMutation, useQuery, useQueryClient } from '@tanstack/react-query'
import type { ImportJob } from '../../contracts/transfer/importJob.ts'
import { RootStore } from '../../stores/RootStore.ts'
import { ToastPlugin } from '../../stores/toasts/Toast.ts'
import { useTranslation } from '../../texts/useTranslation.ts'
import { useApi } from '../../transport/api.tsx'
import { invalidateNotes } from '../../transport/notes/noteListReload.ts'
import { isActive } from './importRules.ts'

/** Polling interval of active jobs, in milliseconds. */
const interval = 2000

export const useImportLimits = () =>
  useQuery(useApi().import.limits.queryOptions(undefined, { staleTime: 30_000 }))

export const useImportJobs = () =>
  useQuery(
    useApi().import.list.queryOptions(undefined, {
      refetchInterval: ({ state }) => (state.data?.some(isActive) ? interval : false),
    }),
  )

export const useImportJob = (jobId: string | undefined) =>
  useQuery(
    useApi().import.detail.queryOptions(
      { jobId: jobId ?? '' },
      {
        enabled: jobId !== undefined,
        refetchInterval: ({ state }) => (state.data && isActive(state.data) ? interval : false),
      },
    ),
  )

/** For new jobs: the list only polls while it contains an active one. */
export function useReloadImportJobs() {
  const client = useQueryClient()
  const { list } = useApi().import
  return () => void client.invalidateQueries(list.queryFilter())
}

/** Writes the job from a mutation's response to the cache. */
export function useJobUpdate() {
  const api = useApi().import
  const client = useQueryClient()
  return {
    async onSuccess(job: ImportJob) {
      const queryKey = api.detail.queryKey({ jobId: job.id })
      // The answer to a poll may still be on its way, and older.
      await client.cancelQueries({ queryKey })
      client.setQueryData(queryKey, job)
      void client.invalidateQueries(api.list.queryFilter())
    },
  }
}

export const useConfirmImport = () => useMutation(useApi().import.confirm.mutationOptions(useJobUpdate()))

export function useImportActions() {
  const api = useApi().import
  const update = useJobUpdate()
  const { t } = useTranslation()
  const moved = {
    async onSuccess(job: ImportJob) {
      await update.onSuccess(job)
      void invalidateNotes()
    },
  }
  const restore = useMutation(api.restoreImportedData.mutationOptions(moved))
  return {
    retry: useMutation(api.retry.mutationOptions(update)),
    recheck: useMutation(api.recheck.mutationOptions(update)),
    retryScan: useMutation(api.retryScan.mutationOptions(update)),
    deleteImportedData: useMutation(
      api.deleteImportedData.mutationOptions({
        async onSuccess(job) {
          await moved.onSuccess(job)
          // A failure is reported for all changes.
          const undo = () => restore.mutateAsync({ jobId: job.id }).catch(() => {})
          RootStore.Get(ToastPlugin).success(t('now-in-trash'), undo)
        },
      }),
    ),
    cancel: useMutation(api.cancel.mutationOptions(update)),
  }
}

export type ImportActions = ReturnType<typeof useImportActions>
