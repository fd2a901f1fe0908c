import { useEffect, useState } from 'react'
import { isAtRest, scrollRest } from '../../platform/scrollRest.ts'

/** False for a drawing that came back while people rushed, until they slow down: most are gone again by then. */
export function useCalmed(): boolean {
  const [hasCalmed, setCalmed] = useState(isAtRest)
  useEffect(() => {
    void scrollRest().then(() => setCalmed(true))
  }, [])
  return hasCalmed
}
