import { canonicalLocale, type LocaleIndex } from './locales.ts'

/** The usual form of a reader's language, or English if there is none. */
export function requestedLocale(language: string): string {
  try {
    return canonicalLocale(language)
  } catch {
    return 'en'
  }
}

/** Chinese scripts, for regions and the other way round. */
function relatedLocales(locale: string): string[] {
  if (locale.split('-')[0] !== 'zh') return []
  return /TW|HK|MO|Hant/i.test(locale) ? ['zh-TW', 'zh-Hant'] : ['zh-CN', 'zh-Hans']
}

/** The languages of a release that suit a reader, the best ones first. */
export function localeCandidates({ locales, defaultLocale }: LocaleIndex, language: string): string[] {
  const requested = requestedLocale(language)
  const wanted = [requested, requested.split('-')[0] ?? '', ...relatedLocales(requested), defaultLocale, 'en']
  return [...new Set(wanted)].filter((locale) => locales.some((other) => other.locale === locale))
}
