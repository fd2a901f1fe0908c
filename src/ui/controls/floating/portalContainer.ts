import { useLayoutEffect, useState } from 'react'

// A menu that a guide opens would cover the guide's light, if it were mounted in the guide. The panels of the drawing tools would
// cut off what is mounted in them.
const hidden =
  '[aria-hidden="true"], [hidden], [inert], [data-closed], .overlay-floating, .guide-layer, .excalidraw'

/**
 * The element that floating panels are portalled into: the topmost dialog, else the full-screen editor. Outside of
 * them a panel would be covered, or inert.
 */
export function findPortalContainer(): HTMLElement | undefined {
  if (typeof document === 'undefined') return undefined
  const dialogs = [...document.querySelectorAll<HTMLElement>('[role="dialog"]')]
  return (
    dialogs.findLast((dialog) => !dialog.closest(hidden)) ??
    document.querySelector<HTMLElement>('[data-fullscreen-editor]') ??
    undefined
  )
}

export function usePortalContainer(explicit?: HTMLElement | null): HTMLElement | undefined {
  const [container, setContainer] = useState(explicit ?? undefined)
  useLayoutEffect(() => setContainer(explicit ?? findPortalContainer()), [explicit])
  return container
}

/**
 * The `container` of a portal, which reads it each time the panel opens. The dialog found when the trigger mounted may
 * have unmounted since; then the current one is used.
 */
export const portalContainerRef = (container?: HTMLElement) => ({
  get current() {
    const isUnmounted = container !== undefined && !container.isConnected
    return (isUnmounted ? findPortalContainer() : container) ?? null
  },
})

/**
 * For the `ref` of a portal inside a dialog. When the panel closes, its focused element is removed; a dialog that got
 * this `focusout` would move the focus away from the trigger, which is about to receive it.
 */
export function stopFocusLoss(portal: HTMLElement | null) {
  // Never removed: the event that matters is fired while the portal unmounts.
  portal?.addEventListener('focusout', (event) => {
    if (event.relatedTarget === null) event.stopPropagation()
  })
}
