import { type RefObject, useLayoutEffect } from 'react'

/** Messages lie over every layer, and must be heard and pressed there. */
const isMessage = (element: Element) => element.matches('[aria-live]')

/** Everything on the page but the layer and what contains it. */
function coveredBy(layer: HTMLElement): HTMLElement[] {
  const covered: HTMLElement[] = []
  for (
    let inner: Element = layer;
    inner.parentElement && inner !== document.body;
    inner = inner.parentElement
  ) {
    for (const sibling of inner.parentElement.children) {
      const isOwn = sibling === inner || isMessage(sibling)
      if (!isOwn && sibling instanceof HTMLElement && !sibling.inert) covered.push(sibling)
    }
  }
  return covered
}

/**
 * Keeps people inside a layer that covers the page, and brings them back afterwards: the Tab key would wander off into
 * what nobody sees.
 */
export function useModalLayer(layer: RefObject<HTMLElement | null>, isOpen: boolean) {
  useLayoutEffect(() => {
    const own = layer.current
    if (!isOpen || !own) return
    const before = document.activeElement
    const covered = coveredBy(own)
    for (const element of covered) element.inert = true
    if (!own.contains(document.activeElement)) own.focus({ preventScroll: true })

    return () => {
      for (const element of covered) element.inert = false
      const isLost = document.activeElement === document.body || own.contains(document.activeElement)
      if (isLost && before instanceof HTMLElement) before.focus({ preventScroll: true })
    }
  }, [layer, isOpen])
}
