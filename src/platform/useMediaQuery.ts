import { useMemo, useSyncExternalStore } from 'react'
import { mediaQuery } from './mediaQuery.ts'

/** Where the frame has room for a sidebar; below it the application looks as on a phone. */
export const wideScreen = '(width >= 48rem)'

/** Whether a question to the screen or the system holds, now and after every change. */
export function useMediaQuery(query: string): boolean {
  const { subscribe, matches } = useMemo(() => mediaQuery(query), [query])
  return useSyncExternalStore(subscribe, matches)
}
