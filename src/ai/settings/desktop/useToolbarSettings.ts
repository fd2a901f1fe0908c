import { useEffect, useMemo, useState } from 'react'
import type { AgentBridge } from '../../../contracts/agents/desktopBridge.ts'
import {
  DEFAULT_DESKTOP_SETTINGS,
  type SelectionToolbarSettings,
} from '../../../contracts/settings/desktopSettings.ts'
import { saveSetting } from '../../../stores/user/saveSetting.ts'
import {
  mergeDisabledApps,
  normalizeTextSelectionToolbar,
} from '../../selectionToolbar/normalizeTextSelectionToolbar.ts'
import { storedDesktopSettings } from '../../selectionToolbar/storedDesktopSettings.ts'
import { withToast } from './withToast.ts'

/** The settings of the selection toolbar, and whether it has the system's permission to read selected text. */
export function useToolbarSettings(bridge: AgentBridge) {
  const stored = storedDesktopSettings()?.textSelectionToolbar
  const settings = useMemo(() => normalizeTextSelectionToolbar(stored), [stored])
  const [isPermitted, setPermitted] = useState(true)

  const configure = (next: SelectionToolbarSettings, requestPermission = false) =>
    withToast(async () => {
      const { permissionGranted } = await bridge.configureTextSelection({ ...next, requestPermission })
      setPermitted(permissionGranted)
    })

  // biome-ignore lint/correctness/useExhaustiveDependencies: runs once, as `change` also calls `configure`
  useEffect(() => void configure(settings), [bridge])

  async function change(changes: Partial<SelectionToolbarSettings>) {
    const next = normalizeTextSelectionToolbar({ ...settings, ...changes })
    await Promise.all([
      configure(next, changes.enabled),
      withToast(() =>
        saveSetting(
          'desktopHotkeys',
          { ...DEFAULT_DESKTOP_SETTINGS, ...storedDesktopSettings(), textSelectionToolbar: next },
          { staysShown: true, options: ['textSelectionToolbar'] },
        ),
      ),
    ])
  }

  return {
    settings,
    isPermitted,
    change,
    checkPermission: () => configure(settings),
    openSystemSettings: () => withToast(() => bridge.openAccessibilitySettings()),
    pickApps: () =>
      withToast(async () => {
        const picked = await bridge.selectDisabledTextSelectionApps()
        if (picked?.length) await change({ disabledApps: mergeDisabledApps(settings.disabledApps, picked) })
      }),
  }
}
