import { useState } from 'react'

/** Whether a query has loaded since the component mounted. A cached answer may lack changes from another device. */
export function useIsCurrent({ dataUpdatedAt }: { dataUpdatedAt: number }): boolean {
  const [mountedAt] = useState(Date.now)
  return dataUpdatedAt >= mountedAt
}
