import { defaultPreferences } from '../../contracts/companion/companion.ts'
import { clamp } from '../../platform/clamp.ts'
import { useLanguageTag } from '../catalogue/companionLanguage.ts'
import { localizedSpecies } from '../catalogue/localizedSpecies.ts'
import { useCompanion } from '../useCompanion.ts'

/** The companion that people see beside their notes, if they have one and want to see it. */
export function useShownCompanion() {
  const languageTag = useLanguageTag()
  const { activeAdoption, preferences } = useCompanion().state ?? {}
  if (!activeAdoption || !preferences?.enabled || !preferences.showFloating) return undefined
  const { speciesId, currentForm } = activeAdoption
  // A newer service may know more species.
  const species = localizedSpecies(languageTag).find(({ id }) => id === speciesId)
  const form = species?.forms[currentForm - 1] ?? species?.forms[0]
  if (!form) return undefined
  const { displaySize = defaultPreferences.displaySize, soundEnabled, animationsEnabled } = preferences
  return {
    speciesId,
    form: currentForm,
    name: form.name,
    /** Pixels. */
    size: clamp(displaySize, 80, 160),
    soundEnabled,
    animationsEnabled,
  }
}
