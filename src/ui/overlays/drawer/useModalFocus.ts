import { type RefObject, useLayoutEffect } from 'react'

/**
 * Brings the keyboard into a layer that lies over its siblings, and back afterwards. Those siblings are inert
 * meanwhile, or the Tab key would wander off into what nobody sees.
 */
export function useModalFocus(layer: RefObject<HTMLElement | null>, isOpen: boolean) {
  useLayoutEffect(() => {
    if (!isOpen || !layer.current) return
    const before = document.activeElement
    const own = layer.current
    const covered = [...(own.parentElement?.children ?? [])].filter(
      (sibling): sibling is HTMLElement =>
        sibling instanceof HTMLElement && sibling !== own && !sibling.inert,
    )
    for (const sibling of covered) sibling.inert = true
    own.querySelector<HTMLElement>('[role="dialog"]')?.focus({ preventScroll: true })

    return () => {
      const isStillInside = own.contains(document.activeElement) || document.activeElement === document.body
      for (const sibling of covered) sibling.inert = false
      if (isStillInside && before instanceof HTMLElement) before.focus({ preventScroll: true })
    }
  }, [layer, isOpen])
}
