import { useSyncExternalStore } from 'react'
import { shownLanguage } from './shownLanguage.ts'
import { translations } from './translations.ts'

/** The translations, and the language that they are in. Re-renders when the language changes. */
export const useTranslation = () => useSyncExternalStore(translations.subscribe, getSnapshot)

export type Translate = ReturnType<typeof useTranslation>['t']

let snapshot: ReturnType<typeof createSnapshot> | undefined

function getSnapshot() {
  snapshot ??= createSnapshot()
  return snapshot
}

translations.subscribe(() => {
  snapshot = undefined
})

/** Texts in the current language. Those without values are cached: a list asks for the same few with every card. */
function createSnapshot() {
  const cache = new Map<string, string>()
  const t: typeof translations.t = (key, details) => {
    if (details) return translations.t(key, details)
    const cached = cache.get(key)
    if (cached !== undefined) return cached
    const text = translations.t(key)
    cache.set(key, text)
    return text
  }
  return { t, i18n: translations, language: shownLanguage() }
}
