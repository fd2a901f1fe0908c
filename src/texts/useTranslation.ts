import { useSyncExternalStore } from 'react'
import { translations } from './translations.ts'

/** The texts in the language on screen. Another object once that has changed. */
function readTexts() {
  const plain = new Map<string, string>()
  /** `details` are what stands in the text, or the text for a key that has none. */
  function t(key: string, details?: string | Record<string, unknown>): string {
    if (typeof details === 'string') return translations.t(key, details)
    if (details) return translations.t(key, details)
    // A list asks for the same few texts with every card.
    const known = plain.get(key)
    if (known !== undefined) return known
    // Nothing answers before the texts are there.
    const text = translations.t(key) ?? key
    plain.set(key, text)
    return text
  }
  return { t, i18n: translations }
}

let texts: ReturnType<typeof readTexts> | undefined

function currentTexts() {
  texts ??= readTexts()
  return texts
}

translations.on('languageChanged', () => {
  texts = undefined
})

function watchTexts(changed: () => void) {
  translations.on('languageChanged', changed)
  return () => translations.off('languageChanged', changed)
}

/**
 * The texts for a screen, which is drawn again in another language. The library's own hook takes a tenth of the time that
 * a card needs: at each place it asks anew for its settings, its namespaces and what has loaded.
 */
export const useTranslation = () => useSyncExternalStore(watchTexts, currentTexts)
