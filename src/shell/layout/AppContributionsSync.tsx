import { useEffect, useState } from 'react'
import { useSyncAppUpdates } from '../../apps/contributions/useSyncAppUpdates.ts'
import { useFeedReady } from '../../stores/notes/useFeedReady.ts'
import { useFetchingCount } from '../../stores/notes/useFetchingCount.ts'
import { useApi } from '../../transport/api.tsx'

/** Updates the user's Apps once a visit, when everything that they came for is on screen. */
export function AppContributionsSync() {
  const isFeedReady = useFeedReady()
  const isFetching = useFetchingCount() > 0
  const areAppsFetching = useFetchingCount(useApi().appContribution.pathFilter()) > 0
  const [hasAskedForApps, setAsked] = useState(false)
  if (areAppsFetching && !hasAskedForApps) setAsked(true)

  const { mutate, isIdle } = useSyncAppUpdates()
  const isDue = isIdle && isFeedReady && hasAskedForApps && !isFetching
  useEffect(() => {
    if (isDue) mutate()
  }, [isDue, mutate])
  return null
}
