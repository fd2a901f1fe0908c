import { type RefObject, useEffect, useState } from 'react'
import { findTourElement, isSameSpotlight, type Spotlight, spotlightOf } from '../spotlight/findTourTarget.ts'

/** Tracks the position of a step's highlighted element, in this page or in a frame that fills the window. */
export function useSpotlight(
  step: string,
  targets: readonly string[] = [],
  frame?: RefObject<HTMLIFrameElement | null>,
): Spotlight | undefined {
  const [found, setFound] = useState<{ step: string; spotlight?: Spotlight }>({ step })
  const selectors = targets.join('\n')
  useEffect(() => {
    let request = 0
    let shown: Element | undefined
    function look() {
      const page = frame ? frame.current?.contentDocument : document
      const element = page ? firstFound(selectors.split('\n').filter(Boolean), page) : undefined
      // People who see the tour again have notes above the one that it speaks of.
      if (element !== shown && element && element.getBoundingClientRect().bottom > window.innerHeight)
        element.scrollIntoView({ block: 'center' })
      shown = element
      const spotlight = element && spotlightOf(element)
      setFound((last) =>
        last.step === step && isSameSpotlight(last.spotlight, spotlight) ? last : { step, spotlight },
      )
      request = requestAnimationFrame(look)
    }
    look()
    return () => cancelAnimationFrame(request)
  }, [step, selectors, frame])
  return found.step === step ? found.spotlight : undefined
}

function firstFound(selectors: readonly string[], page: Document): Element | undefined {
  for (const selector of selectors) {
    const element = findTourElement(selector, page)
    if (element) return element
  }
  return undefined
}
