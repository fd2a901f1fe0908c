import { chineseTexts } from './chineseTexts.ts'
import { companionLanguage } from './companionLanguage.ts'
import { type CatalogueEntry, companionSpecies } from './companionSpecies.ts'
import { englishTexts } from './englishTexts.ts'

interface CompanionForm {
  /** From 1. */
  level: number
  name: string
  /** One line. */
  description: string
}

export interface LocalizedSpecies extends CatalogueEntry {
  name: string
  lore: string
  forms: CompanionForm[]
}

export function localizedSpecies(languageTag: string): LocalizedSpecies[] {
  const texts = companionLanguage(languageTag) === 'zh' ? chineseTexts : englishTexts
  return companionSpecies.map((entry) => {
    const { name, lore, forms } = texts[entry.id]
    return {
      ...entry,
      name,
      lore,
      forms: forms.map(([formName, description], place) => ({
        level: place + 1,
        name: formName,
        description,
      })),
    }
  })
}
