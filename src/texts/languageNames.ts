import { detectLanguage, type Language, normalizeLanguage } from './language.ts'

/** Every language in its own words, in the order of the menus. */
export const languageNames: Record<Language, string> = {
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

/** Languages that menus offer only to people who use them. */
const rare = ['ar', 'kab']

/** The languages that menus offer: the one in use at the start stays among them after a change, or nobody would find back. */
export function uiLanguages() {
  const own = [detectLanguage(), ...navigator.languages.map(normalizeLanguage)]
  return Object.entries(languageNames)
    .filter(([code]) => !rare.includes(code) || own.some((language) => language === code))
    .map(([code, label]) => ({ value: code.toLowerCase(), label }))
}
