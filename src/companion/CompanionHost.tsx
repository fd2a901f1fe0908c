import { useLayoutEffect, useState } from 'react'
import { onDemand } from '../ui/onDemand.tsx'
import { useAwardFeedback } from './state/useAwardFeedback.ts'
import { useFloatingSize } from './state/useFloatingSize.ts'
import { useCompanion, useCompanionDialog, useSharedCompanion } from './useCompanion.ts'

const Celebrations = onDemand(async () => (await import('./floating/Celebrations.tsx')).Celebrations)
const CompanionWindow = onDemand(async () => (await import('./dialog/CompanionWindow.tsx')).CompanionWindow)

/** Mounts the companion's dialog and celebrations above the page. Their code only loads when it is needed. */
export function CompanionHost() {
  useAwardFeedback()
  useRoomBelowLists()
  const hasCompanion = Boolean(useCompanion().state?.activeAdoption)
  const isOpen = useSharedCompanion().dialog !== undefined
  const { close } = useCompanionDialog()
  // Stays mounted after closing, to keep its state for the next time.
  const [wasOpened, setOpened] = useState(false)
  if (isOpen && !wasOpened) setOpened(true)
  return (
    <>
      {hasCompanion && <Celebrations />}
      {wasOpened && <CompanionWindow isOpen={isOpen} onOpenChange={close} />}
    </>
  )
}

/** Sets the space below lists. Otherwise the companion would cover the buttons of the last note, even after scrolling. */
function useRoomBelowLists() {
  const size = useFloatingSize()
  useLayoutEffect(() => {
    if (size === undefined) return
    const { style } = document.documentElement
    style.setProperty('--companion-size', `${size}px`)
    return () => void style.removeProperty('--companion-size')
  }, [size])
}
