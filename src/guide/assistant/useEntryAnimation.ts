import { useState } from 'react'
import { type EntryAnimation, pickEntryAnimation } from './pickEntryAnimation.ts'

/** The mascot's animation on entering a page, until the mascot is moved. */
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
