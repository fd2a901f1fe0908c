import { deviceStorage } from '../platform/deviceStorage.ts'

export const languages = [
  'en',
  'zh',
  'zh-TW',
  'vi',
  'tr',
  'ka',
  'de',
  'es',
  'fr',
  'pt',
  'pl',
  'ru',
  'uk',
  'ko',
  'ja',
  'nl',
  'ar',
  'kab',
] as const

export type Language = (typeof languages)[number]

const findLanguage = (code: string) => languages.find((language) => language === code)

/** Whether a language has a translation file. Requesting any other would log an error in the console. */
export const hasTexts = (language: string) => language !== 'vi' && findLanguage(language) !== undefined

/** Tells the browser, which chooses fonts, hyphens and the side where lines begin. */
export function showLanguage(language: Language) {
  document.documentElement.lang = language
  document.documentElement.dir = language === 'ar' ? 'rtl' : 'ltr'
}

/** Reduces any language code to one of ours. */
export function normalizeLanguage(code: string): Language {
  const tag = code.replace('_', '-').toLowerCase()
  if (tag === 'zh-tw' || tag === 'zh-hk' || tag === 'zh-mo') return 'zh-TW'
  const [base = ''] = tag.split('-')
  return findLanguage(base) ?? 'en'
}

/** Some texts exist in Chinese and English alone. */
export const isChinese = (language: string) => language.toLowerCase().startsWith('zh')

/** The language of such texts if they exist in both scripts of Chinese. */
export function chineseOrEnglish(language: string): 'en' | 'zh' | 'zh-TW' {
  if (!isChinese(language)) return 'en'
  return normalizeLanguage(language) === 'zh-TW' ? 'zh-TW' : 'zh'
}

/** Both the cookie and the entry in the device's storage. */
const storageKey = 'quenzo-language'

function storedLanguage(): string | null {
  const cookie = document.cookie.split('; ').find((entry) => entry.startsWith(`${storageKey}=`))
  return cookie ? cookie.slice(storageKey.length + 1) : deviceStorage.get(storageKey)
}

const requestedLanguage = () => new URLSearchParams(location.search).get('lng')

export const hasRequestedLanguage = () => Boolean(requestedLanguage())

/** The first language of the browser that we have: people who name a second one read that better than English. */
const browserLanguage = () =>
  navigator.languages.find((code) => normalizeLanguage(code) !== 'en' || /^en/i.test(code))

/** Also runs in the page's head, before any other code. */
export function detectLanguage(): Language {
  return normalizeLanguage(
    requestedLanguage() || storedLanguage() || browserLanguage() || document.documentElement.lang,
  )
}

export function rememberLanguage(language: string) {
  // biome-ignore lint/suspicious/noDocumentCookie: the script in the page's head reads it synchronously
  document.cookie = `${storageKey}=${language}; path=/; max-age=31536000; samesite=lax`
  deviceStorage.set(storageKey, language)
}

/** Changes with the texts in public/locales. Inlined by the build. */
declare const __BUILD_ID__: string

/** The build id invalidates cached files whenever the texts have changed. */
export const translationUrl = (language: string) =>
  `/locales/${language}/translation.json?v=${encodeURIComponent(__BUILD_ID__)}`
