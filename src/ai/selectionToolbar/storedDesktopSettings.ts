import type { DesktopSettings } from '../../contracts/settings/desktopSettings.ts'
import { userSettings } from '../../stores/user/userSettings.ts'

/** Returns the user's stored settings for the desktop application. */
export function storedDesktopSettings(): Partial<DesktopSettings> | undefined {
  const stored = userSettings.value?.desktopHotkeys
  return typeof stored === 'object' && stored !== null ? stored : undefined
}
