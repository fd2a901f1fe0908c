import { useState } from 'react'
import { onDemand } from '../ui/onDemand.tsx'
import { useAwardFeedback } from './state/useAwardFeedback.ts'
import { useCompanionDialog, useSharedCompanion } from './useCompanion.ts'

const CompanionWindow = onDemand(async () => (await import('./dialog/CompanionWindow.tsx')).CompanionWindow)

/** All that the companion shows over the page. Without an adoption it only knows that there is none. */
export function CompanionHost() {
  useAwardFeedback()
  const isOpen = useSharedCompanion().dialog !== undefined
  const { close } = useCompanionDialog()
  // Stays mounted then, so that it opens again where people have left it.
  const [wasOpened, setOpened] = useState(false)
  if (isOpen && !wasOpened) setOpened(true)
  return wasOpened && <CompanionWindow isOpen={isOpen} onOpenChange={close} />
}
