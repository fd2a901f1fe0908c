import { createContext, type ReactNode, use, useEffectEvent, useLayoutEffect, useRef, useState } from 'react'
import { overlayBackManager, pageStep } from './OverlayBackManager.ts'

/**
 * Calls `onClose` on a back navigation while the overlay is open; `onClose` returns false to stay open. A new `key`
 * registers the overlay again, which is needed after the page below has changed.
 *
 * Returns a function for the overlay's event handlers: whether the current event is for this overlay, and not for one
 * above it. Pass false for events other than clicks and keys.
 */
export function useOverlayBack(
  isOpen: boolean,
  onClose: () => unknown,
  key?: unknown,
): (isPress?: boolean) => boolean {
  return useBackLayer(use(Depth), isOpen, onClose, key)
}

/** `useOverlayBack` with an explicit depth. */
export function useBackLayer(
  depth: number,
  isOpen: boolean,
  onClose: () => unknown,
  key?: unknown,
): (isPress?: boolean) => boolean {
  const [registration, setRegistration] = useState(0)
  const registered = useRef<() => unknown>(undefined)

  const close = useEffectEvent(() => {
    const address = window.location.href
    const result = onClose()
    // If the overlay stays open, because it only went back one page inside itself, it must be registered again.
    if (result !== false && window.location.href === address) setRegistration((count) => count + 1)
    return result
  })

  // biome-ignore lint/correctness/useExhaustiveDependencies: `key` and `registration` trigger a new registration
  useLayoutEffect(() => {
    if (!isOpen) return
    const layer = () => close()
    registered.current = layer
    return overlayBackManager.add(layer, depth)
  }, [isOpen, depth, key, registration])

  return (isPress) =>
    registered.current !== undefined && overlayBackManager.mayClose(registered.current, isPress)
}

/**
 * Makes Back undo a step inside a page, such as an opened row, before it leaves the page. Escape and clicks outside are
 * for the page, which leaves with all its steps.
 */
export const usePageStep = (isTaken: boolean, undo: () => void) => useBackLayer(pageStep, isTaken, undo)

const Depth = createContext(0)

interface OverlayDepthProps {
  /** How much deeper the content is. */
  by?: number
  children: ReactNode
}

/** Wraps the content of an overlay, so that overlays opened from inside close first. */
export function OverlayDepth({ by = 1, children }: OverlayDepthProps) {
  return <Depth value={use(Depth) + by}>{children}</Depth>
}
