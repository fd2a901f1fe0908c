import { useEffect, useState } from 'react'
import type { AgentBridge } from '../../../contracts/agents/desktopBridge.ts'
import type { SelectionToolbarSettings } from '../../../contracts/settings/desktopSettings.ts'

/** Returns the system's application icons by id. Applications without one show a default icon. */
export function useAppIcons(bridge: AgentBridge, apps: SelectionToolbarSettings['disabledApps']) {
  const [icons, setIcons] = useState<Record<string, string>>({})
  useEffect(() => {
    if (apps.length === 0) return
    let isLatest = true
    bridge.getTextSelectionApplicationIcons(apps).then(
      (found) => isLatest && setIcons(found),
      () => {},
    )
    return () => {
      isLatest = false
    }
  }, [bridge, apps])
  return icons
}
