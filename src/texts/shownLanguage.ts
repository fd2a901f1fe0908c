import { translations } from './translations.ts'

/** The language of the texts on the page: English in place of a language without any. */
export const shownLanguage = () => translations.resolvedLanguage

/** For `Intl`, which would otherwise take the browser's own language for those that it doesn't know. */
export const intlLanguages = () => [shownLanguage(), 'en']
