import { useSyncExternalStore } from 'react'
import { shownLanguage } from './shownLanguage.ts'
import { translations } from './translations.ts'

/**
 * The translations, and the language that they are in. Re-renders when the language changes.
 * The library's own hook takes a tenth of a card's render time: every call looks up settings, namespaces and what has loaded.
 */
export const useTranslation = () => useSyncExternalStore(subscribe, getSnapshot)

function subscribe(onChange: () => void) {
  translations.on('languageChanged', onChange)
  return () => translations.off('languageChanged', onChange)
}

export type Translate = ReturnType<typeof useTranslation>['t']

let snapshot: ReturnType<typeof createSnapshot> | undefined

function getSnapshot() {
  snapshot ??= createSnapshot()
  return snapshot
}

translations.on('languageChanged', () => {
  snapshot = undefined
})

/** Texts in the current language. Those without values are cached: a list asks for the same few with every card. */
function createSnapshot() {
  const cache = new Map<string, string>()
  /** `details` are the values to interpolate, or the default text. */
  function t(key: string, details?: string | Record<string, unknown>): string {
    if (typeof details === 'string') return translations.t(key, details)
    if (details) return translations.t(key, details)
    const cached = cache.get(key)
    if (cached !== undefined) return cached
    // Undefined until the translations have loaded.
    const text = translations.t(key) ?? key
    cache.set(key, text)
    return text
  }
  return { t, i18n: translations, language: shownLanguage() }
}
