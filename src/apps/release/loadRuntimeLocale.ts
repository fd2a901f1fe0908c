import { canonicalLocale, type LocaleIndex } from '../../contracts/apps/release/locales.ts'
import { ArtifactResourceCache } from './ArtifactResourceCache.ts'
import { ArtifactResourceLoadError } from './ArtifactResourceLoadError.ts'
import type { RuntimeMetadata } from './loadRuntimeMetadata.ts'
import type { RequestOptions } from './runtimeAddress.ts'

/** The usual form of the user's language, or English if there is none. */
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

/** Loads an App's texts in the best language for the user. The caller disposes the cache that comes along. */
export async function loadRuntimeLocale(
  metadata: RuntimeMetadata,
  language: string,
  options: RequestOptions = {},
) {
  const { localeIndex } = metadata
  const cache = new ArtifactResourceCache({ ...metadata, ...options })
  let code = 'NO_SUPPORTED_LOCALE'
  for (const locale of localeCandidates(localeIndex, language)) {
    const found = localeIndex.locales.find((other) => other.locale === locale)
    if (!found) continue
    try {
      const messages = await cache.loadLocale(found.resourceId)
      return { locale, direction: found.direction, messages, cache }
    } catch (error) {
      code = error instanceof ArtifactResourceLoadError ? error.code : 'NO_SUPPORTED_LOCALE'
      // Nothing is safer than English.
      if (locale === 'en') break
    }
  }
  cache.dispose()
  throw new Error(`RUNTIME_LOCALE_UNAVAILABLE:${code}`)
}
