import { useFloatingSize } from '../../companion/state/useFloatingSize.ts'
import { desktopShell, isDesktopApp } from '../../platform/desktopShell.ts'
import { useMediaQuery, wideScreen } from '../../platform/useMediaQuery.ts'
import { useOnboardingState } from '../../stores/onboarding/useOnboardingState.ts'
import { FloatingAssistant } from './FloatingAssistant.tsx'

/** Not shown on phones: there is no room, and the bottom bar opens the assistant. */
export function AssistantHost() {
  const { data: tour } = useOnboardingState()
  // The desktop application shows the companion in a window of its own.
  const isElsewhere = useFloatingSize() !== undefined && desktopShell()?.setCompanionVisible !== undefined
  if (!useMediaQuery(wideScreen)) return null
  return (
    <>
      {tour?.showMascot && !isElsewhere && <FloatingAssistant />}
      {isDesktopApp() && <FloatingAssistant desktopChatOnly />}
    </>
  )
}
