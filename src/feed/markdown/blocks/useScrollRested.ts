import { useEffect, useState } from 'react'
import { isScrolling, scrollRest } from '../../../platform/scrollRest.ts'

/** False for a drawing that came while people scrolled, until they stop: most are gone again by then. */
export function useScrollRested(): boolean {
  const [hasRested, setRested] = useState(() => !isScrolling())
  useEffect(() => {
    void scrollRest().then(() => setRested(true))
  }, [])
  return hasRested
}
