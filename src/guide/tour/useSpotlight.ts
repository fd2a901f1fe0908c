import { type RefObject, useEffect, useState } from 'react'
import { findTourTarget, isSameSpotlight, type Spotlight } from '../spotlight/findTourTarget.ts'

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
    function look() {
      const page = frame ? frame.current?.contentDocument : document
      const spotlight = page
        ? selectors
            .split('\n')
            .filter(Boolean)
            .reduce<Spotlight | undefined>(
              (found, selector) => found ?? findTourTarget(selector, page),
              undefined,
            )
        : undefined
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
