import { useQuery } from '@tanstack/react-query'
import { useState } from 'react'
import { useApi } from '../../transport/api.tsx'

/** Whether notes are searched by what they mean. Asks at each opening whether the service can do that. */
export function useAiSearchMode() {
  const [isWanted, setWanted] = useState(false)
  const { data: status, isError } = useQuery(
    useApi().noteIndex.status.queryOptions(undefined, {
      staleTime: 0,
      // Until the service answers, what it said at the last opening holds.
      gcTime: Number.POSITIVE_INFINITY,
      retry: false,
    }),
  )
  const isAvailable = !isError && status?.enabled === true
  return { isAvailable, isOn: isWanted && isAvailable, toggle: () => setWanted(!isWanted) }
}
