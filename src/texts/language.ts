import { deviceStorage } from '../platform/deviceStorage.ts'

/** Every known language with its own name, in the order of the menus. */
const languages = {
  en: 'English',
  zh: '简体中文',
  'zh-TW': '繁體中文',
  vi: 'Tiếng Việt',
  tr: 'Türkçe',
  ka: 'ქართული',
  de: 'Deutsch',
  es: 'Español',
  fr: 'Français',
  pt: 'Português',
  pl: 'Polish',
  ru: 'Русский',
  uk: 'Українська',
  ko: '한국어',
  ja: '日本語',
  nl: 'Nederlands',
  ar: 'العربية',
  kab: 'Taqbaylit',
}

export type Language = keyof typeof languages

/** Languages that only the browser's own choice leads to. */
const detectedOnly = ['ar', 'kab']

/** The languages that menus offer. */
export const uiLanguages = Object.entries(languages)
  .filter(([code]) => !detectedOnly.includes(code))
  .map(([code, label]) => ({ value: code.toLowerCase(), label }))

const isLanguage = (code: string): code is Language => Object.hasOwn(languages, code)

/** The languages with a translation file. Requesting any other would log an error in the console. */
export const shippedLanguages = Object.keys(languages)
  .filter(isLanguage)
  .filter((code) => code !== 'vi')

export const languageName = (language: Language) => languages[language]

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
  return isLanguage(base) ? base : 'en'
}

/** Some texts exist in Chinese and English alone. */
export const isChinese = (language: string) => language.toLowerCase().startsWith('zh')

/** Both the cookie and the entry in the device's storage. */
const storageKey = 'quenzo-language'

function storedLanguage(): string | null {
  const cookie = document.cookie.split('; ').find((entry) => entry.startsWith(`${storageKey}=`))
  return cookie ? cookie.slice(storageKey.length + 1) : deviceStorage.get(storageKey)
}

/** Also runs in the page's head, before any other code. */
export function detectLanguage(): Language {
  const requested = new URLSearchParams(location.search).get('lng')
  return normalizeLanguage(
    requested || storedLanguage() || navigator.language || document.documentElement.lang,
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
