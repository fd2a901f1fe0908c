import i18next from 'i18next'
import { sleep } from '../platform/sleep.ts'
import {
  detectLanguage,
  normalizeLanguage,
  rememberLanguage,
  shippedLanguages,
  translationUrl,
} from './language.ts'

/** All texts of the client. Components read them through `useTranslation`, other code calls `t` here. */
export const translations = i18next.createInstance()

export const initTranslations = () =>
  translations
    .use({
      type: 'backend',
      read: (language: string, _namespace: string, done: (error: unknown, texts: unknown) => void) => {
        loadTexts(language).then(
          (texts) => done(null, texts),
          (error) => done(error, false),
        )
      },
    })
    .use({ type: 'languageDetector', detect: detectLanguage, cacheUserLanguage: rememberLanguage })
    .init({
      // A text that Simplified Chinese lacks falls back to the default beside its key, not to English.
      fallbackLng: (code) => (code && normalizeLanguage(code) === 'zh' ? [] : ['en']),
      load: 'currentOnly',
      nsSeparator: false,
      keySeparator: false,
      interpolation: { escapeValue: false },
    })

/** Retries, because without texts the screens show their keys. */
async function loadTexts(language: string, triesLeft = 2): Promise<Record<string, string>> {
  if (!shippedLanguages.some((shipped) => shipped === language)) return {}
  const response = await fetch(translationUrl(language)).catch(() => undefined)
  if (response?.ok) return response.json()
  if (triesLeft === 0) throw new Error(`No texts for ${language}`)
  await sleep(400)
  return loadTexts(language, triesLeft - 1)
}
