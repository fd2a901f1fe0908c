import { localeCandidates } from '../../contracts/apps/release/localeCandidates.ts'
import { ArtifactResourceCache } from './ArtifactResourceCache.ts'
import { ArtifactResourceLoadError } from './ArtifactResourceLoadError.ts'
import type { RuntimeMetadata } from './loadRuntimeMetadata.ts'
import type { RequestOptions } from './runtimeAddress.ts'

/** Loads an App's texts in the best match for the user's language. The caller must dispose the returned cache. */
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
      // English is the last fallback.
      if (locale === 'en') break
    }
  }
  cache.dispose()
  throw new Error(`RUNTIME_LOCALE_UNAVAILABLE:${code}`)
}
