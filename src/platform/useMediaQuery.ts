import { useMemo, useSyncExternalStore } from 'react'

/** Where the layout has room for a sidebar; below this width it is the phone layout. */
export const wideScreen = '(width >= 48rem)'

/** Phones and tablets, however they are held. */
export const touchScreen = '(pointer: coarse)'

/** Whether a media query matches. Re-renders when that changes. */
export function useMediaQuery(query: string): boolean {
  const { subscribe, matches } = useMemo(() => mediaQuery(query), [query])
  return useSyncExternalStore(subscribe, matches)
}

/** A media query outside React. */
export function mediaQuery(query: string) {
  // jsdom has no `matchMedia`: nothing matches there.
  const list = typeof window === 'undefined' ? undefined : window.matchMedia?.(query)
  return {
    matches: () => list?.matches ?? false,

    /** Returns an unsubscribe function. */
    subscribe(onChange: () => void) {
      list?.addEventListener('change', onChange)
      return () => list?.removeEventListener('change', onChange)
    },
  }
}
