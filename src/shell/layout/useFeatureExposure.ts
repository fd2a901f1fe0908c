import { useCallback, useRef } from 'react'
import { randomUuid } from '../../platform/randomUuid.ts'
import { trackEvent } from '../../transport/analytics.ts'

const identityChanged = 'quenzo:analytics-identity'

/**
 * Counts how often a feature's entry is seen and pressed; nothing without a key. Give `ref` to the entry, and call
 * `onClick` when it is pressed. One sight counts once, until somebody else is looking.
 */
export function useFeatureExposure(featureKey: string | undefined, surface: string) {
  const exposureId = useRef('')

  const ref = useCallback(
    (entry: Element | null) => {
      if (!entry || !featureKey || !('IntersectionObserver' in window)) return
      exposureId.current = ''
      const seen = () => {
        if (exposureId.current) return
        exposureId.current = randomUuid()
        trackEvent('feature_exposed', { exposure_id: exposureId.current, feature_id: featureKey, surface })
      }
      const sight = whileSeen(entry, seen)
      const startAnew = () => {
        exposureId.current = ''
        sight.check()
      }
      window.addEventListener(identityChanged, startAnew)
      return () => {
        window.removeEventListener(identityChanged, startAnew)
        sight.end()
      }
    },
    [featureKey, surface],
  )

  const onClick = () => {
    if (!featureKey) return
    trackEvent('feature_clicked', { exposure_id: exposureId.current, feature_id: featureKey, surface })
  }
  return { ref, onClick }
}

/** Calls back whenever at least half of an element comes into view, or the page with it. */
function whileSeen(element: Element, seen: () => void) {
  let isInView = false
  const check = () => {
    if (isInView && document.visibilityState === 'visible') seen()
  }
  const observer = new IntersectionObserver(
    ([entry]) => {
      isInView = (entry?.intersectionRatio ?? 0) >= 0.5
      check()
    },
    { threshold: 0.5 },
  )
  observer.observe(element)
  document.addEventListener('visibilitychange', check)
  return {
    check,
    end() {
      observer.disconnect()
      document.removeEventListener('visibilitychange', check)
    },
  }
}
