import { useLayoutEffect, useState } from 'react'
import { onDemand } from '../ui/onDemand.tsx'
import { useAwardFeedback } from './state/useAwardFeedback.ts'
import { useFloatingSize } from './state/useFloatingSize.ts'
import { useCompanion, useCompanionDialog, useSharedCompanion } from './useCompanion.ts'

const Celebrations = onDemand(async () => (await import('./floating/Celebrations.tsx')).Celebrations)
const CompanionWindow = onDemand(async () => (await import('./dialog/CompanionWindow.tsx')).CompanionWindow)

/** All that the companion shows over the page. Without an adoption it only knows that there is none. */
export function CompanionHost() {
  useAwardFeedback()
  useRoomBelowLists()
  const hasCompanion = Boolean(useCompanion().state?.activeAdoption)
  const isOpen = useSharedCompanion().dialog !== undefined
  const { close } = useCompanionDialog()
  // Stays mounted then, so that it opens again where people have left it.
  const [wasOpened, setOpened] = useState(false)
  if (isOpen && !wasOpened) setOpened(true)
  return (
    <>
      {hasCompanion && <Celebrations />}
      {wasOpened && <CompanionWindow isOpen={isOpen} onOpenChange={close} />}
    </>
  )
}

/** Lists end above the companion, or it would cover the buttons of the last note, and no scrolling would free them. */
function useRoomBelowLists() {
  const size = useFloatingSize()
  useLayoutEffect(() => {
    if (size === undefined) return
    const { style } = document.documentElement
    style.setProperty('--companion-size', `${size}px`)
    return () => void style.removeProperty('--companion-size')
  }, [size])
}
