import i18next from 'i18next'
import { keepTrying } from '../platform/keepTrying.ts'
import { sleep } from '../platform/sleep.ts'
import { loadDates } from './dates/georgian.ts'
import { detectLanguage, hasTexts, normalizeLanguage, rememberLanguage, translationUrl } from './language.ts'

/** All texts of the client. Components read them through `useTranslation`, other code calls `t` here. */
export const translations = i18next.createInstance()

/** Milliseconds that a visit waits for the texts of its language before it starts in English. */
const patience = 3000

/** Whether the visit began in English, because the texts of its own language had not arrived. */
let beganInEnglish = false

/** Resolves when there are texts to show. */
export async function initTranslations() {
  const hasStarted = translations
    .use({
      type: 'backend',
      // A change of the language waits for its texts: those shown before stay until then.
      read: (language: string, _namespace: string, done: (error: unknown, texts: unknown) => void) =>
        void readTexts(language).then((texts) => done(null, texts)),
    })
    .use({ type: 'languageDetector', detect: detectLanguage, cacheUserLanguage: rememberLanguage })
    .init({
      fallbackLng(code) {
        const isWaiting = beganInEnglish && !translations.isInitialized
        // A text that Simplified Chinese lacks falls back to the default beside its key, not to English.
        return code && normalizeLanguage(code) === 'zh' && !isWaiting ? [] : ['en']
      },
      load: 'currentOnly',
      nsSeparator: false,
      keySeparator: false,
      // React escapes what it renders.
      interpolation: { escape: showValue, useRawValueToEscape: true },
    })
  await Promise.race([hasStarted, sleep(patience).then(beginInEnglish)])
}

async function beginInEnglish() {
  const own = translations.getDataByLanguage(translations.language)?.translation ?? {}
  if (Object.keys(own).length > 0) return
  translations.addResourceBundle('en', 'translation', await loadTexts('en'))
  beganInEnglish = true
}

/** For `Intl`. Chromium has no Georgian and no Kabyle numbers, which look as in Polish. */
export const numberLanguages = () => [translations.resolvedLanguage ?? 'en', 'pl']

const showValue = (value: unknown): string =>
  typeof value === 'number' ? value.toLocaleString(numberLanguages()) : isolateName(String(value))

/** Without this, a Hebrew name would turn round the English words beside it. Does in plain text what <bdi> does in markup. */
function isolateName(name: string): string {
  const isRightToLeft = /[\u0590-\u08ff]/.test(name)
  const isOther = isRightToLeft !== (translations.resolvedLanguage === 'ar')
  // A single word needs no help. User names and addresses are copied, and would no longer work.
  const isPhrase = /\p{L}/u.test(name) && /[^\p{L}\p{N}_]/u.test(name) && !name.startsWith('http')
  return isOther && isPhrase ? `\u2068${name}\u2069` : name
}

/** The language that is loading. */
let chosen = 'en'

translations.on('languageChanging', (language?: string) => {
  chosen = language ?? detectLanguage()
})

/** Resolves to what a language needs before it is shown. */
async function readTexts(language: string): Promise<Record<string, string>> {
  // English only fills in for what a language lacks, which is much in Kabyle alone.
  if (language === 'en' && hasTexts(chosen) && !['en', 'kab'].includes(chosen)) {
    void loadTexts('en').then(addEnglish)
    return {}
  }
  const [texts] = await Promise.all([
    loadTexts(language),
    Promise.race([loadDates(language), sleep(patience)]),
  ])
  return texts
}

function addEnglish(texts: Record<string, string>) {
  translations.addResourceBundle('en', 'translation', texts)
  const own = translations.getDataByLanguage(translations.language)?.translation ?? {}
  // Screens show the keys of texts that neither had. A language without a singular never asks for `_one`.
  if (Object.keys(texts).some((key) => !key.endsWith('_one') && !(key in own)))
    translations.emit('languageChanged', translations.language)
}

/** Asks for the texts until they arrive: without them, screens would show their keys. */
async function loadTexts(language: string): Promise<Record<string, string>> {
  if (!hasTexts(language)) return {}
  return fetchTexts(language).catch((error) => {
    translations.emit('failedLoading', language, 'translation', String(error))
    return keepTrying(() => fetchTexts(language))
  })
}

async function fetchTexts(language: string): Promise<Record<string, string>> {
  const response = await fetch(translationUrl(language))
  if (!response.ok) throw new Error(`No texts for ${language}`)
  return response.json()
}
