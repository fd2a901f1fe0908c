import type { DesktopSettings } from '../../contracts/settings/desktopSettings.ts'
import { QuenzoStore } from '../../stores/notes/QuenzoStore.ts'
import { RootStore } from '../../stores/RootStore.ts'

/** The user's settings of the desktop application, if they have any. */
export function storedDesktopSettings(): Partial<DesktopSettings> | undefined {
  const stored = RootStore.Get(QuenzoStore).config.value?.desktopHotkeys
  return typeof stored === 'object' && stored !== null ? stored : undefined
}
