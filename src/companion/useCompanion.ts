import { useQuery } from '@tanstack/react-query'
import { use, useCallback } from 'react'
import { useFeedReady } from '../stores/notes/useFeedReady.ts'
import { useApi } from '../transport/api.tsx'
import { CompanionContext, type CompanionGuide } from './CompanionProvider.tsx'

export function useSharedCompanion() {
  const shared = use(CompanionContext)
  if (!shared) throw new Error('useCompanion must be used inside CompanionProvider')
  return shared
}

/** Opens and closes the companion's dialog, without fetching any data. */
export function useCompanionDialog() {
  const { setDialog } = useSharedCompanion()
  return {
    open: useCallback((guide?: CompanionGuide) => setDialog({ guide }), [setDialog]),
    close: useCallback(() => setDialog(undefined), [setDialog]),
  }
}

/** The user's companions and their latest feedback. */
export function useCompanion() {
  const { feedback } = useSharedCompanion()
  const isReady = useFeedReady()
  const query = useQuery(useApi().companion.state.queryOptions(undefined, { enabled: isReady }))
  const { data: state, refetch: refresh, isError, failureCount } = query
  return {
    ...useCompanionDialog(),
    state,
    refresh,
    feedback,
    hasFailed: isError && !state,
    /** Whether the first response is pending. */
    isUndecided: !state && failureCount === 0,
  }
}
