import { useEffect } from 'react'
import { desktopShell } from '../platform/desktopShell.ts'

interface CompanionSession {
  isPending: boolean
  isSignedIn: boolean
  /** Whether this is the companion's own window. */
  isCompanion: boolean
  /** Asks the service again who is signed in. */
  refetch: () => void
}

/** Keeps the companion, a small window beside the desktop application's own, in step with who is signed in. */
export function useCompanionWindow({ isPending, isSignedIn, isCompanion, refetch }: CompanionSession) {
  useEffect(() => {
    const shell = desktopShell()
    if (isPending || !isSignedIn) shell?.setCompanionVisible?.(false)
    if (!isPending && !isCompanion) shell?.refreshCompanion?.()
  }, [isPending, isSignedIn, isCompanion])

  useEffect(() => {
    if (isCompanion) return desktopShell()?.onCompanionRefresh?.(refetch)
  }, [isCompanion, refetch])
}
