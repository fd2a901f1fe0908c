import { useEffect, useEffectEvent } from 'react'
import { isFormField } from '../../editor/surface/keyboard/isFormField.ts'
import { findPortalContainer } from '../../ui/controls/floating/portalContainer.ts'

/** Milliseconds without typing. */
const quiet = 3000

/**
 * Calls `onQuiet` at once. If a text has the focus, or a dialog, menu, guide or full-screen note is open, it waits until that has
 * closed and the user has stopped typing.
 */
export function useQuietMoment(isWaiting: boolean, onQuiet: () => void) {
  const report = useEffectEvent(onQuiet)
  useEffect(() => {
    if (!isWaiting) return
    let timer: ReturnType<typeof setTimeout>
    const wait = () => {
      clearTimeout(timer)
      timer = setTimeout(() => (isBusy() ? wait() : report()), quiet)
    }
    if (isBusy() || isInText()) wait()
    else report()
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

function isInText() {
  const { activeElement } = document
  // The frame of an App may have a field.
  return (
    activeElement instanceof HTMLIFrameElement ||
    (activeElement instanceof HTMLElement && (isFormField(activeElement) || activeElement.isContentEditable))
  )
}
