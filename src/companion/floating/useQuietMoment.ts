import { useEffect, useEffectEvent } from 'react'
import { findPortalContainer } from '../../ui/controls/floating/portalContainer.ts'

/** Milliseconds without typing. */
const quiet = 3000

/** Calls `onQuiet` when the user has stopped typing and no dialog, menu, guide or full-screen note is open. */
export function useQuietMoment(isWaiting: boolean, onQuiet: () => void) {
  const report = useEffectEvent(onQuiet)
  useEffect(() => {
    if (!isWaiting) return
    let timer: ReturnType<typeof setTimeout>
    const wait = () => {
      clearTimeout(timer)
      timer = setTimeout(() => (isBusy() ? wait() : report()), quiet)
    }
    wait()
    window.addEventListener('keydown', wait, true)
    window.addEventListener('input', wait, true)
    return () => {
      clearTimeout(timer)
      window.removeEventListener('keydown', wait, true)
      window.removeEventListener('input', wait, true)
    }
  }, [isWaiting])
}

const isBusy = () =>
  findPortalContainer() !== undefined ||
  document.querySelector('.app-menu-surface, .popover, .guide-layer') !== null
