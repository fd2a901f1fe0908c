import type { AppContribution } from '../../contracts/apps/appContribution.ts'
import { shownTitle } from '../../contracts/apps/consent/shownTitle.ts'
import { requestedLocale } from '../../contracts/apps/release/localeCandidates.ts'
import { isObject } from '../../contracts/isObject.ts'
import { deviceStorage, safeParse } from '../../platform/deviceStorage.ts'
import { loadRuntimeLocale } from '../release/loadRuntimeLocale.ts'
import { loadRuntimeMetadata, type RuntimeMetadata } from '../release/loadRuntimeMetadata.ts'
import { shareRequest } from '../release/shareRequest.ts'
import { entryTitlesKey } from './forgetAppTitles.ts'

/** An App's entry. Its title is one of the release's texts. */
export type TitledEntry = Pick<
  AppContribution,
  'appId' | 'installationId' | 'releaseId' | 'target' | 'titleKey'
>

interface KnownTitle {
  title: string
  updatedAt: number
}

const mostTitles = 256
const separator = '\u001f'

const isKnownTitle = (entry: [string, unknown]): entry is [string, KnownTitle] => {
  const [, known] = entry
  return (
    isObject(known) && typeof known.title === 'string' && !!known.title && typeof known.updatedAt === 'number'
  )
}

function readTitles(): Map<string, KnownTitle> {
  const stored: unknown = safeParse(deviceStorage.get(entryTitlesKey) ?? 'null')
  const isReadable = isObject(stored) && stored.version === 1 && isObject(stored.entries)
  return new Map(isReadable ? Object.entries(stored.entries ?? {}).filter(isKnownTitle) : [])
}

let titles: Map<string, KnownTitle> | undefined

export const contributionTitleKey = (
  { installationId, releaseId, target, titleKey }: TitledEntry,
  language: string,
) => [installationId, releaseId, target, requestedLocale(language), titleKey].join(separator)

/** Returns the title cached on the device. */
export function cachedContributionTitle(entry: TitledEntry, language: string): string | undefined {
  titles ??= readTitles()
  return titles.get(contributionTitleKey(entry, language))?.title
}

export function storeContributionTitle(entry: TitledEntry, language: string, title: string) {
  if (!title || title === entry.titleKey) return
  titles ??= readTitles()
  const ofApp = entry.installationId + separator
  const ofRelease = ofApp + entry.releaseId + separator
  const others = [...titles].filter(([key]) => !key.startsWith(ofApp) || key.startsWith(ofRelease))
  const known: [string, KnownTitle] = [
    contributionTitleKey(entry, language),
    { title, updatedAt: Date.now() },
  ]
  const newest = [...new Map([...others, known])].sort(([, a], [, b]) => b.updatedAt - a.updatedAt)
  titles = new Map(newest.slice(0, mostTitles))
  deviceStorage.set(entryTitlesKey, JSON.stringify({ version: 1, entries: Object.fromEntries(titles) }))
}

/** Loads an entry's title. Returns its key if the text is missing. */
export async function loadTitle(metadata: RuntimeMetadata, titleKey: string, language: string) {
  const { messages, cache } = await loadRuntimeLocale(metadata, language)
  cache.dispose()
  return shownTitle(messages[titleKey] ?? titleKey, metadata.appId)
}

const pending = new Map<string, Promise<string>>()

export async function resolveContributionTitle(entry: TitledEntry, language: string): Promise<string> {
  const cached = cachedContributionTitle(entry, language)
  if (cached) return cached
  return shareRequest(pending, contributionTitleKey(entry, language), async () => {
    const title = await loadTitle(await loadRuntimeMetadata(entry), entry.titleKey, language)
    storeContributionTitle(entry, language, title)
    return title
  })
}
