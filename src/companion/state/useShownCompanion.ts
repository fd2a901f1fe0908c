import { useLanguageTag } from '../catalogue/companionLanguage.ts'
import { localizedSpecies } from '../catalogue/localizedSpecies.ts'
import { useCompanion } from '../useCompanion.ts'
import { useFloatingSize } from './useFloatingSize.ts'

/** The companion shown beside the notes. Undefined if there is none or it is hidden. */
export function useShownCompanion() {
  const languageTag = useLanguageTag()
  const { activeAdoption, preferences } = useCompanion().state ?? {}
  const size = useFloatingSize()
  if (!activeAdoption || !preferences || size === undefined) return undefined
  const { speciesId, currentForm } = activeAdoption
  const species = localizedSpecies(languageTag).find(({ id }) => id === speciesId)
  const form = species?.forms[currentForm - 1] ?? species?.forms[0]
  if (!form) return undefined
  const { soundEnabled, animationsEnabled } = preferences
  return { speciesId, form: form.level, name: form.name, size, soundEnabled, animationsEnabled }
}
