import { useState } from 'react'
import { type EntryAnimation, pickEntryAnimation } from './pickEntryAnimation.ts'

/** How the mascot greets people on each page, until it is moved there. */
export function useEntryAnimation(path: string, isPageHidden: boolean) {
  const [entry, setEntry] = useState<EntryAnimation>('handoffIn')
  const [isSettled, setSettled] = useState(false)
  const [lastPath, setLastPath] = useState(path)
  if (path !== lastPath) {
    setLastPath(path)
    setSettled(false)
    if (!isPageHidden) setEntry(pickEntryAnimation(entry, Math.random()))
  }
  return { animation: isSettled ? 'idle' : entry, settle: () => setSettled(true) } as const
}
