import { useEffect, useRef } from 'react'

/**
 * Wraps a callback so that it does nothing after the component has unmounted: a late response must not close what the
 * user has opened since.
 */
export function useWhileMounted(callback?: () => void): () => void {
  const isMounted = useRef(false)
  useEffect(() => {
    isMounted.current = true
    return () => {
      isMounted.current = false
    }
  }, [])
  return () => {
    if (isMounted.current) callback?.()
  }
}
