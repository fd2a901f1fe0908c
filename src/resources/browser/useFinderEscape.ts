import { useEffect, useEffectEvent } from 'react'
import { isForInputMethod } from '../../platform/inputMethod.ts'
import { isDialogOpen } from './isDialogOpen.ts'

/**
 * Calls `onEscape` for the Escape key anywhere on the page, also in a menu or while a name is being edited. In a dialog,
 * a preview or a photo it only closes that.
 */
export function useFinderEscape(onEscape: () => void) {
  const react = useEffectEvent(onEscape)
  useEffect(() => {
    const onKeyDown = (event: KeyboardEvent) => {
      if (event.key !== 'Escape' || isForInputMethod(event)) return
      if (!isDialogOpen()) react()
    }
    // Before the dialog has handled the key: afterwards it is closed.
    window.addEventListener('keydown', onKeyDown, { capture: true })
    return () => window.removeEventListener('keydown', onKeyDown, { capture: true })
  }, [])
}
