import { useLayoutEffect, useState } from 'react'

const outOfSight = '[aria-hidden="true"], [hidden], [inert], [data-closed], .overlay-floating'

/**
 * Where a floating panel must be rendered: in the topmost dialog, else in the full-screen editor. Outside of
 * them it would lie behind, or could be neither clicked nor focused.
 */
export function findPortalContainer(): HTMLElement | undefined {
  if (typeof document === 'undefined') return undefined
  const dialogs = [...document.querySelectorAll<HTMLElement>('[role="dialog"]')]
  return (
    dialogs.findLast((dialog) => !dialog.closest(outOfSight)) ??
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
 * What a portal takes as its container, and reads at each opening: the dialog that was on top when the panel's
 * control appeared may be gone by then, and a panel rendered in it would never be seen.
 */
export const whileItLasts = (container?: HTMLElement) => ({
  get current() {
    const isGone = container !== undefined && !container.isConnected
    return (isGone ? findPortalContainer() : container) ?? null
  },
})

/**
 * For the portal of a panel that may lie in a dialog. When the panel closes, the focus vanishes with it for a
 * moment; a dialog that heard of this would take the focus from the control that gets it back.
 */
export function keepFocusLoss(portal: HTMLElement | null) {
  // Never removed: what matters comes while the portal is being taken away.
  portal?.addEventListener('focusout', (event) => {
    if (event.relatedTarget === null) event.stopPropagation()
  })
}
