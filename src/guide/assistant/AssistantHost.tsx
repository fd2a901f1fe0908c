import { isDesktopApp } from '../../platform/desktopShell.ts'
import { useMediaQuery, wideScreen } from '../../platform/useMediaQuery.ts'
import { useOnboardingState } from '../../stores/useOnboardingState.ts'
import { FloatingAssistant } from './FloatingAssistant.tsx'

/** Phones have no room for it: there the bottom bar leads to the assistant. */
export function AssistantHost() {
  const { data: tour } = useOnboardingState()
  if (!useMediaQuery(wideScreen)) return null
  return (
    <>
      {tour?.showMascot && <FloatingAssistant />}
      {isDesktopApp() && <FloatingAssistant desktopChatOnly />}
    </>
  )
}
