import { useEffect, useEffectEvent } from 'react'
import { findPortalContainer } from '../../ui/controls/floating/portalContainer.ts'

/** Milliseconds without a key. */
const quiet = 3000

/** Calls back once nobody types, and no dialog, menu or note in full screen is open. */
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
  findPortalContainer() !== undefined || document.querySelector('.app-menu-surface, .popover') !== null
