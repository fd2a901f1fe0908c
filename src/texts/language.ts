import { deviceStorage } from '../platform/deviceStorage.ts'

/** The languages that people may choose. Only some have texts of their own so far: see `shippedLanguages`. */
const languages = [
  'ar',
  'de',
  'en',
  'es',
  'fr',
  'ja',
  'ka',
  'kab',
  'ko',
  'nl',
  'pl',
  'pt',
  'ru',
  'tr',
  'uk',
  'vi',
  'zh',
  'zh-TW',
] as const

export type Language = (typeof languages)[number]

/** The languages with a translation file. Asking for any other file would be an error in the console. */
export const shippedLanguages: readonly Language[] = ['en', 'zh', 'zh-TW']

const isLanguage = (code: string): code is Language => (languages as readonly string[]).includes(code)

/** Reduces a language code of any source to one of ours. */
export function normalizeLanguage(code: string): Language {
  const tag = code.replace('_', '-').toLowerCase()
  if (tag === 'zh-tw' || tag === 'zh-hk' || tag === 'zh-mo') return 'zh-TW'
  const [base = ''] = tag.split('-')
  return isLanguage(base) ? base : 'en'
}

/** The name under which both the device's storage and a cookie remember the choice. */
const memory = 'quenzo-language'

function remembered(): string | null {
  const cookie = document.cookie.split('; ').find((entry) => entry.startsWith(`${memory}=`))
  return cookie ? cookie.slice(memory.length + 1) : deviceStorage.get(memory)
}

/** Runs in the page's head too, before any other code. */
export function detectLanguage(): Language {
  const asked = new URLSearchParams(location.search).get('lng')
  return normalizeLanguage(asked || remembered() || navigator.language || document.documentElement.lang)
}

export function rememberLanguage(language: string) {
  // biome-ignore lint/suspicious/noDocumentCookie: the page's head reads it before any other code, at once
  document.cookie = `${memory}=${language}; path=/; max-age=31536000; samesite=lax`
  deviceStorage.set(memory, language)
}

/** The build id asks for a new file whenever the texts have changed. */
export const translationUrl = (language: string) =>
  `/locales/${language}/translation.json?v=${encodeURIComponent(__BUILD_ID__)}`
