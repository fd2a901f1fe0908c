import { useSyncExternalStore } from 'react'
import { translations } from './translations.ts'

type Texts = ReturnType<typeof readTexts>

/** The texts in the language on screen. Another object once that has changed. */
function readTexts() {
  const plain = new Map<string, string>()
  /** Without details the text is always the same, and a list asks for the same ones with every card. */
  function t(key: string, details?: string | Record<string, unknown>): string {
    if (typeof details === 'object') return translations.t(key, details)
    const known = plain.get(key)
    if (known !== undefined) return known
    // Nobody answers before the texts are there.
    const text = translations.t(key, details ?? key) ?? details ?? key
    plain.set(key, text)
    return text
  }
  return { t, i18n: translations }
}

let texts: Texts | undefined

function watchTexts(changed: () => void) {
  translations.on('languageChanged', changed)
  return () => translations.off('languageChanged', changed)
}

translations.on('languageChanged', () => {
  texts = undefined
})

const currentTexts = () => {
  texts ??= readTexts()
  return texts
}

/**
 * The texts of a screen, which is drawn again in another language. The library's own hook takes a tenth of the time that
 * a card needs: it asks for its settings, its namespaces and what has loaded at each place.
 */
export const useTranslation = () => useSyncExternalStore(watchTexts, currentTexts)
