import { useEffect, useRef, useState } from 'react'
import { useLocation } from 'react-router'
import { appInstalledEvent } from '../../apps/discovery/appDiscoveryRequest.ts'
import { isWriting } from '../../platform/isWriting.ts'
import { isDialogKeptOpen } from '../../stores/DialogStore.ts'
import { useOnboardingState } from '../../stores/onboarding/useOnboardingState.ts'
import { aboveAll } from '../../ui/controls/back/OverlayBackManager.ts'
import { OverlayDepth } from '../../ui/controls/back/useOverlayBack.tsx'
import { TourSteps } from './TourSteps.tsx'

/** If saving its end fails, the tour starts again. Without a limit, the user could never leave it. */
const maxEndings = 2

/** Pages on which an interrupted tour continues. A new one only starts on the home page. */
const tourPages: ReadonlySet<string> = new Set(['/', '/notes', '/resources'])

/** Starts the tour for new users if the service requests it, unless the user is typing, drawing or recording. */
export function GuidedTour() {
  const { data: state } = useOnboardingState()
  const { pathname } = useLocation()
  const [phase, setPhase] = useState<'waiting' | 'running' | 'away'>('waiting')
  const endings = useRef(0)
  const isWanted = state?.shouldStart === true
  if (state && !isWanted && phase !== 'waiting') setPhase('waiting')

  const isReplayed = state?.version === 0
  useEffect(() => {
    if (!isReplayed) return
    endings.current = 0
    setPhase('waiting')
  }, [isReplayed])

  // On other pages, the tour would interrupt the user's work.
  const isHere = pathname === '/' || (state?.step !== 'welcome' && tourPages.has(pathname))
  useEffect(() => {
    if (!isWanted || phase !== 'waiting' || !isHere || endings.current >= maxEndings) return
    setPhase(isWriting() || isDialogKeptOpen() ? 'away' : 'running')
  }, [isWanted, phase, isHere])

  // Gives way to `AppDiscoveryGuide`.
  useEffect(() => {
    const leave = () => setPhase('away')
    window.addEventListener(appInstalledEvent, leave)
    return () => window.removeEventListener(appInstalledEvent, leave)
  }, [])

  if (!state || !isWanted || phase !== 'running') return null
  return (
    <OverlayDepth by={aboveAll}>
      <TourSteps
        state={state}
        onStop={() => {
          endings.current += 1
          setPhase('away')
        }}
      />
    </OverlayDepth>
  )
}
