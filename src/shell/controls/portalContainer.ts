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
