/** A question to the screen or the system, such as "(width < 48rem)", that can be asked again and again. */
export function mediaQuery(query: string) {
  // Simulated pages have no screen to ask: nothing matches there.
  const list = typeof window === 'undefined' ? undefined : window.matchMedia?.(query)
  return {
    matches: () => list?.matches ?? false,

    /** Answers the function that ends the subscription. */
    subscribe(changed: () => void) {
      list?.addEventListener('change', changed)
      return () => list?.removeEventListener('change', changed)
    },
  }
}
