import { useCallback, useRef } from 'react'
import { randomUuid } from '../../platform/randomUuid.ts'
import { trackEvent } from '../../transport/analytics.ts'

const identityChanged = 'quenzo:analytics-identity'

/**
 * Tracks how often the navigation entry of a feature is seen and clicked; does nothing without a key. An entry counts as
 * seen once per user.
 */
export function useFeatureExposure(featureKey: string | undefined, surface: string) {
  const exposureId = useRef('')

  const ref = useCallback(
    (entry: Element | null) => {
      if (!entry || !featureKey || !('IntersectionObserver' in window)) return
      exposureId.current = ''
      const onSeen = () => {
        if (exposureId.current) return
        exposureId.current = randomUuid()
        trackEvent('feature_exposed', { exposure_id: exposureId.current, feature_id: featureKey, surface })
      }
      const visibility = observeVisibility(entry, onSeen)
      const onUserChange = () => {
        exposureId.current = ''
        visibility.check()
      }
      window.addEventListener(identityChanged, onUserChange)
      return () => {
        window.removeEventListener(identityChanged, onUserChange)
        visibility.disconnect()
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

/** Calls `onSeen` whenever half of the element becomes visible, or when the tab does and the element is in view. */
function observeVisibility(element: Element, onSeen: () => void) {
  let isInView = false
  const check = () => {
    if (isInView && document.visibilityState === 'visible') onSeen()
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
    disconnect() {
      observer.disconnect()
      document.removeEventListener('visibilitychange', check)
    },
  }
}
