import { useEffect, useRef, useState } from 'react'
import { useLocation } from 'react-router'
import { appInstalledEvent } from '../../apps/discovery/appDiscoveryRequest.ts'
import { useOnboardingState } from '../../stores/onboarding/useOnboardingState.ts'
import { OverlayDepth } from '../../ui/controls/back/useOverlayBack.tsx'
import { isWriting } from './isWriting.ts'
import { TourSteps } from './TourSteps.tsx'

/** Where its end can't be saved, the tour starts again, but only so often until a reload, or nobody could leave it. */
const maxEndings = 2

/** Where a tour that was broken off goes on. It begins on the home page alone. */
const tourPages: ReadonlySet<string> = new Set(['/', '/notes', '/resources'])

/** Shows newcomers round, when the service says so and nobody is disturbed. */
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

  // Elsewhere people are in the middle of something, and the tour would lead them away.
  const isHere = pathname === '/' || (state?.step !== 'welcome' && tourPages.has(pathname))
  useEffect(() => {
    if (!isWanted || phase !== 'waiting' || !isHere || endings.current >= maxEndings) return
    setPhase(isWriting() ? 'away' : 'running')
  }, [isWanted, phase, isHere])

  // Another guide points at the new App.
  useEffect(() => {
    const leave = () => setPhase('away')
    window.addEventListener(appInstalledEvent, leave)
    return () => window.removeEventListener(appInstalledEvent, leave)
  }, [])

  if (!state || !isWanted || phase !== 'running') return null
  return (
    <OverlayDepth isAboveAll>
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
