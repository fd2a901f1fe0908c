import { useEffect, useState } from 'react'
import { isAtRest, scrollRest } from './scrollRest.ts'

/**
 * False for a diagram or picture that mounts during fast scrolling, until the scrolling stops: most have unmounted again by then.
 */
export function useScrollRest(): boolean {
  const [hasRested, setRested] = useState(isAtRest)
  useEffect(() => {
    void scrollRest().then(() => setRested(true))
  }, [])
  return hasRested
}
