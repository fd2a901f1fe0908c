import type { AppManifest } from '../../../src/contracts/apps/manifest/manifestFields.ts'
import { localeCandidates } from '../../../src/contracts/apps/release/localeCandidates.ts'
import {
  type LocaleIndex,
  localeDirection,
  validateLocaleCatalog,
} from '../../../src/contracts/apps/release/locales.ts'
import type { Database } from '../../database/openDatabase.ts'

interface Release {
  releaseId: string
  manifest: AppManifest
}

/** What the marketplace says about a release, in the language that suits the reader best. */
export async function readListingTexts(
  database: Database,
  { releaseId, manifest: { listing } }: Release,
  language: string,
) {
  const { target, localeIndexJson } = await database
    .selectFrom('appArtifact')
    .select(['target', 'localeIndexJson'])
    .where('releaseId', '=', releaseId)
    // The web's texts are the ones that this client shows later.
    .orderBy((eb) => eb('target', '=', 'web'), 'desc')
    .executeTakeFirstOrThrow()
  const index: LocaleIndex = JSON.parse(localeIndexJson)
  const [locale = 'en'] = localeCandidates(index, language)
  const { content } = await database
    .selectFrom('appResource')
    .select('content')
    .where('releaseId', '=', releaseId)
    .where('target', '=', target)
    .where('id', '=', index.locales.find((other) => other.locale === locale)?.resourceId ?? '')
    .executeTakeFirstOrThrow()
  const { messages } = validateLocaleCatalog(JSON.parse(new TextDecoder().decode(content)))
  const textOf = (key: string) => messages[key] ?? key
  return {
    name: textOf(listing.nameKey),
    summary: textOf(listing.summaryKey),
    description: textOf(listing.descriptionKey),
    direction: localeDirection(locale),
  }
}
