import { useEffect, useRef } from 'react'

/** Its `current` tells a late response whether the component is still there. */
export function useIsMounted() {
  const isMounted = useRef(false)
  useEffect(() => {
    isMounted.current = true
    return () => {
      isMounted.current = false
    }
  }, [])
  return isMounted
}
