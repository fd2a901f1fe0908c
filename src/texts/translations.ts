import i18next from 'i18next'
import { later } from '../platform/later.ts'
import {
  detectLanguage,
  normalizeLanguage,
  rememberLanguage,
  shippedLanguages,
  translationUrl,
} from './language.ts'

const isShipped = (language: string) => shippedLanguages.some((shipped) => shipped === language)

/** Every text of the client. Screens read it through `useTranslation`, other code calls its `t`. */
export const translations = i18next.createInstance()

/** Without texts the screens would show their keys, so one lost request must not decide. */
async function loadTexts(language: string, triesLeft = 2): Promise<Record<string, string>> {
  if (!isShipped(language)) return {}
  const response = await fetch(translationUrl(language)).catch(() => undefined)
  if (response?.ok) return response.json()
  if (triesLeft === 0) throw new Error(`No texts for ${language}`)
  await later(400)
  return loadTexts(language, triesLeft - 1)
}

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
      // A text that Simplified Chinese lacks shows the default that stands beside its key, not the English one.
      fallbackLng: (code) => (code && normalizeLanguage(code) === 'zh' ? [] : ['en']),
      load: 'currentOnly',
      nsSeparator: false,
      keySeparator: false,
      interpolation: { escapeValue: false },
    })
