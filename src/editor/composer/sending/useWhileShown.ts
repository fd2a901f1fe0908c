import { useEffect, useRef } from 'react'

/**
 * Tells the host of a composer only while that composer is on the page. A late answer would otherwise close what its
 * writer has opened since, and the next keys would go nowhere.
 */
export function useWhileShown(tellHost?: () => void): () => void {
  const isShown = useRef(false)
  useEffect(() => {
    isShown.current = true
    return () => {
      isShown.current = false
    }
  }, [])
  return () => {
    if (isShown.current) tellHost?.()
  }
}
