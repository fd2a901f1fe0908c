import { useEffect, useState } from 'react'
import { calmScrolling, isCalm } from '../../../platform/calmScrolling.ts'

/** False for a drawing that came back while people rushed, until they slow down: most are gone again by then. */
export function useCalmed(): boolean {
  const [hasCalmed, setCalmed] = useState(isCalm)
  useEffect(() => {
    void calmScrolling().then(() => setCalmed(true))
  }, [])
  return hasCalmed
}
