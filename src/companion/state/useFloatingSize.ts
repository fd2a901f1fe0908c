import { companionForms, defaultPreferences } from '../../contracts/companion/companion.ts'
import { clamp } from '../../platform/clamp.ts'
import { useCompanion } from '../useCompanion.ts'

/** The size of the companion beside the notes, in pixels. Undefined if none is shown. */
export function useFloatingSize(): number | undefined {
  const { activeAdoption, preferences } = useCompanion().state ?? {}
  if (!activeAdoption || !preferences?.enabled || !preferences.showFloating) return undefined
  // A newer service may know more species.
  if (!Object.hasOwn(companionForms, activeAdoption.speciesId)) return undefined
  return clamp(preferences.displaySize ?? defaultPreferences.displaySize, 80, 160)
}
