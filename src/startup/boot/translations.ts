import i18next from 'i18next'
import { initReactI18next } from 'react-i18next'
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

async function loadTexts(language: string): Promise<Record<string, string>> {
  if (!isShipped(language)) return {}
  const response = await fetch(translationUrl(language))
  if (!response.ok) throw new Error(`No texts for ${language}`)
  return response.json()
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
    .use(initReactI18next)
    .init({
      // Simplified Chinese never falls back: its texts stand in the code as defaults.
      fallbackLng: (code) => (code && normalizeLanguage(code) === 'zh' ? [] : ['en']),
      load: 'currentOnly',
      nsSeparator: false,
      keySeparator: false,
      interpolation: { escapeValue: false },
    })
