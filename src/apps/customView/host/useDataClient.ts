import { useEffect, useMemo } from 'react'
import { createHostDataClient, type HostDataClient } from '../data/createHostDataClient.ts'
import type { LoadedCustomView } from './LoadedCustomView.ts'
import type { ViewItem } from './loadCustomView.ts'

/** The App's data, with a session that is there before the view asks for it. */
export function useDataClient(item: ViewItem, loaded?: LoadedCustomView): HostDataClient | undefined {
  const { installationId, releaseId, target, viewId } = item
  const isInstalled = loaded === undefined
  const client = useMemo(
    () => (isInstalled ? createHostDataClient({ installationId, releaseId, target, viewId }) : undefined),
    [isInstalled, installationId, releaseId, target, viewId],
  )
  useEffect(() => {
    // The first request will report what is wrong.
    client?.prewarm().catch(() => undefined)
  }, [client])
  return client
}
