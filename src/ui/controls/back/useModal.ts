import { type RefObject, useEffect, useEffectEvent, useLayoutEffect, useState } from 'react'
import { isForInputMethod } from '../../../platform/inputMethod.ts'

/** Calls back for keys that nothing inside or above the overlay has handled. */
export function useOverlayKeys(
  isOpen: boolean,
  isTopmost: () => boolean,
  onKeyDown: (event: KeyboardEvent) => void,
) {
  const handle = useEffectEvent((event: KeyboardEvent) => {
    if (!event.defaultPrevented && !isForInputMethod(event) && isTopmost()) onKeyDown(event)
  })
  useEffect(() => {
    if (!isOpen) return
    const listener = (event: KeyboardEvent) => handle(event)
    document.addEventListener('keydown', listener)
    return () => document.removeEventListener('keydown', listener)
  }, [isOpen])
}

/** Makes the rest of the page inert, so that Tab stays inside the overlay, and restores the focus afterwards. */
export function useModal(overlay: RefObject<HTMLElement | null>, isOpen: boolean) {
  // An editor inside takes the focus when it mounts, which is before the effect below.
  const [opener] = useState(() => (isOpen ? document.activeElement : undefined))
  useLayoutEffect(() => {
    const own = overlay.current
    if (!isOpen || !own) return
    const before = opener ?? document.activeElement
    const covered = coveredBy(own)
    for (const element of covered) element.inert = true
    if (!own.contains(document.activeElement)) own.focus({ preventScroll: true })

    return () => {
      for (const element of covered) element.inert = false
      const isLost = document.activeElement === document.body || own.contains(document.activeElement)
      if (isLost && before instanceof HTMLElement) before.focus({ preventScroll: true })
    }
  }, [overlay, isOpen, opener])
}

/** Everything on the page but the overlay and its ancestors. */
function coveredBy(overlay: HTMLElement): HTMLElement[] {
  const covered: HTMLElement[] = []
  for (
    let inner: Element = overlay;
    inner.parentElement && inner !== document.body;
    inner = inner.parentElement
  ) {
    for (const sibling of inner.parentElement.children) {
      const isOwn = sibling === inner || isLiveRegion(sibling)
      if (!isOwn && sibling instanceof HTMLElement && !sibling.inert) covered.push(sibling)
    }
  }
  return covered
}

/** Toasts lie above every overlay and must stay announced and clickable. */
const isLiveRegion = (element: Element) => element.matches('[aria-live]')
