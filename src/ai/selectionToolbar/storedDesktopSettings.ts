import type { DesktopSettings } from '../../contracts/settings/desktopSettings.ts'
import { QuenzoStore } from '../../stores/notes/QuenzoStore.ts'
import { RootStore } from '../../stores/RootStore.ts'

/** Returns the user's stored settings for the desktop application. */
export function storedDesktopSettings(): Partial<DesktopSettings> | undefined {
  const stored = RootStore.Get(QuenzoStore).config.value?.desktopHotkeys
  return typeof stored === 'object' && stored !== null ? stored : undefined
}
