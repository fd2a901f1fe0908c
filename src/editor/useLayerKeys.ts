import { useEffect, useEffectEvent } from 'react'
import { isForInputMethod } from '../platform/inputMethod.ts'

/** Hears of keys that nothing above the layer, and nothing inside it, has taken for its own. */
export function useLayerKeys(isOpen: boolean, isOwn: () => boolean, press: (event: KeyboardEvent) => void) {
  const hear = useEffectEvent((event: KeyboardEvent) => {
    if (!event.defaultPrevented && !isForInputMethod(event) && isOwn()) press(event)
  })
  useEffect(() => {
    if (!isOpen) return
    const listener = (event: KeyboardEvent) => hear(event)
    document.addEventListener('keydown', listener)
    return () => document.removeEventListener('keydown', listener)
  }, [isOpen])
}
