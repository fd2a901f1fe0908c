import { useEffect, useEffectEvent, useState } from 'react'
import { isSameSpotlight, type Spotlight } from '../spotlight/findTourTarget.ts'
import { revealSidebar } from '../spotlight/revealSidebar.ts'
import { findDiscoveryTarget } from './discoveryTargets.ts'

/** In milliseconds. */
const firstLook = 180
const nextLook = 150
const maxFailures = 33

/** Polls for the entry of a new App and gives up after a while. Follows the entry when the page scrolls. */
export function useDiscoveryTarget(location: string, onGivenUp: () => void): Spotlight | undefined {
  const [spotlight, setSpotlight] = useState<Spotlight>()
  const giveUp = useEffectEvent(onGivenUp)

  useEffect(() => {
    if (location === 'sidebar') return revealSidebar(true)
  }, [location])

  useEffect(() => {
    let failures = 0
    let timer = window.setTimeout(look, firstLook)
    function look() {
      // The tour may be running on this page: show one guide at a time.
      if (document.querySelector('[data-onboarding-step]')) {
        timer = window.setTimeout(look, nextLook)
        return
      }
      const found = findDiscoveryTarget(location)
      if (found) setSpotlight((last) => (isSameSpotlight(last, found) ? last : found))
      else if (++failures === maxFailures) return giveUp()
      // Continue after the first match: Apps are added to the sidebar one by one, the newest last.
      timer = window.setTimeout(look, nextLook)
    }
    function lookAgain() {
      window.clearTimeout(timer)
      look()
    }
    window.addEventListener('resize', lookAgain)
    window.addEventListener('scroll', lookAgain, true)
    return () => {
      window.clearTimeout(timer)
      window.removeEventListener('resize', lookAgain)
      window.removeEventListener('scroll', lookAgain, true)
    }
  }, [location])
  return spotlight
}
