import { useEffectEvent, useLayoutEffect, useRef, useState } from 'react'
import { overlayBackManager } from './OverlayBackManager.ts'
import { useOverlayDepth } from './OverlayDepth.tsx'

/**
 * Lets the back button call `onClose` while the overlay is open; `onClose` answers false to refuse. A change
 * of `key` registers the overlay anew, on top of a page that has changed under it.
 *
 * Answers a question for the overlay's own handlers: does the running press or key concern this overlay, or
 * one above it?
 */
export function useOverlayBack(isOpen: boolean, onClose: () => unknown, key?: unknown): () => boolean {
  return useBackLayer(useOverlayDepth(), isOpen, onClose, key)
}

/** The same for what is no overlay, at a depth of its own. */
export function useBackLayer(
  depth: number,
  isOpen: boolean,
  onClose: () => unknown,
  key?: unknown,
): () => boolean {
  const [reopened, setReopened] = useState(0)
  const registered = useRef<() => unknown>(undefined)

  const close = useEffectEvent(() => {
    const address = window.location.href
    const answer = onClose()
    // An overlay that only went one step back inside itself stays open, and needs a guard again.
    if (answer !== false && window.location.href === address) setReopened((count) => count + 1)
    return answer
  })

  // biome-ignore lint/correctness/useExhaustiveDependencies: `key` and `reopened` ask for a new registration
  useLayoutEffect(() => {
    if (!isOpen) return
    const layer = () => close()
    registered.current = layer
    return overlayBackManager.add(layer, depth)
  }, [isOpen, depth, key, reopened])

  return () => registered.current !== undefined && overlayBackManager.mayClose(registered.current)
}
