import { useEffect, useMemo } from 'react'
import { createHostDataClient, type HostDataClient } from '../data/createHostDataClient.ts'
import type { LoadedCustomView } from './LoadedCustomView.ts'
import type { ViewItem } from './loadCustomView.ts'

/** Returns the client for an App's data. Opens its session early, before the view needs it. */
export function useDataClient(item: ViewItem, loaded?: LoadedCustomView): HostDataClient | undefined {
  const { installationId, releaseId, target, viewId } = item
  const isInstalled = loaded === undefined
  const client = useMemo(
    () => (isInstalled ? createHostDataClient({ installationId, releaseId, target, viewId }) : undefined),
    [isInstalled, installationId, releaseId, target, viewId],
  )
  useEffect(() => {
    // The first request reports the error.
    client?.prewarm().catch(() => undefined)
  }, [client])
  return client
}
