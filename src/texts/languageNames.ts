import type { Language } from './language.ts'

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

/** Languages that only the browser's own choice leads to. */
const detectedOnly = ['ar', 'kab']

/** The languages that menus offer. */
export const uiLanguages = Object.entries(languageNames)
  .filter(([code]) => !detectedOnly.includes(code))
  .map(([code, label]) => ({ value: code.toLowerCase(), label }))
