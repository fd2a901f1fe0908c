import { desktopShell } from '../../platform/desktopShell.ts'
import { useMediaQuery, wideScreen } from '../../platform/useMediaQuery.ts'
import { useShownCompanion } from '../state/useShownCompanion.ts'
import { FloatingCompanion } from './FloatingCompanion.tsx'

/** The companion's place on the page. Phones have no room for it, and the desktop application has a window for it. */
export function CompanionCorner() {
  const companion = useShownCompanion()
  const isWide = useMediaQuery(wideScreen)
  if (!companion || !isWide || desktopShell()?.setCompanionVisible) return null
  return (
    <div className="companion-corner" style={{ width: companion.size, height: companion.size }}>
      <FloatingCompanion />
    </div>
  )
}
