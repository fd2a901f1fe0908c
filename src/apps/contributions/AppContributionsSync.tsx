import { useQueryClient } from '@tanstack/react-query'
import { useEffect } from 'react'
import { useFeedReady, useFetchingCount } from '../../stores/notes/useFeedReady.ts'
import { useApi } from '../../transport/api.tsx'
import { useSyncAppUpdates } from './useSyncAppUpdates.ts'

/** Checks for updates of the user's Apps once per visit, when they are loaded and no other request is running. */
export function AppContributionsSync() {
  const isFeedReady = useFeedReady()
  const isFetching = useFetchingCount() > 0
  const apps = useApi().appContribution.pathFilter()
  const wereAppsFetched = useQueryClient()
    .getQueryCache()
    .findAll(apps)
    .some(({ state }) => state.status !== 'pending')

  const { mutate, isIdle } = useSyncAppUpdates()
  const isDue = isIdle && isFeedReady && wereAppsFetched && !isFetching
  useEffect(() => {
    if (isDue) mutate()
  }, [isDue, mutate])
  return null
}
