/** Calls back whenever at least half of an element comes into view, or the page with it. */
export function whileSeen(element: Element, seen: () => void) {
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
