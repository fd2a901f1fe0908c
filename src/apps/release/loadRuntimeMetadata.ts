import * as z from 'zod/mini'
import { customViewSchema } from '../../contracts/apps/manifest/customView.ts'
import { networkDomainSchema } from '../../contracts/apps/manifest/networkDomain.ts'
import { type LocaleIndex, validateLocaleIndex } from '../../contracts/apps/release/locales.ts'
import { buildResourceIndex, type ResourceIndex } from '../../contracts/apps/release/resourceIndex.ts'
import { capabilitySchema } from '../../contracts/apps/schemaParts.ts'
import { LeastRecentlyUsed } from './LeastRecentlyUsed.ts'
import { type InstalledRelease, type RequestOptions, runtimeAddress } from './runtimeAddress.ts'
import { shareRequest } from './shareRequest.ts'

/** A release's metadata for running it, including the permissions granted by the user. */
export interface RuntimeMetadata extends InstalledRelease {
  appId: string
  artifactSha256: string
  /** Keys of texts that the client shows. */
  referencedKeys: string[]
  resourceIndex: ResourceIndex
  localeIndex: LocaleIndex
  customViews: z.output<typeof customViewSchema>[]
  networkDomains: string[]
  capabilities: z.output<typeof capabilitySchema>[]
}

const newCache = () => ({
  kept: new LeastRecentlyUsed<RuntimeMetadata>(64),
  pending: new Map<string, Promise<RuntimeMetadata>>(),
})
let cache = newCache()

/** Clears the cache after a change of permissions. Pending responses are not cached either. */
export function forgetRuntimeMetadata() {
  cache = newCache()
}

export async function loadRuntimeMetadata(
  release: InstalledRelease,
  { apiBaseUrl, fetcher }: RequestOptions = {},
): Promise<RuntimeMetadata> {
  const address = `${runtimeAddress(release, apiBaseUrl)}/metadata`
  if (fetcher) return request(release, address, fetcher)
  const key = `${address}:${release.releaseId}`
  const { kept, pending } = cache
  const known = kept.get(key)
  if (known) return known
  const metadata = await shareRequest(pending, key, () => request(release, address, fetch))
  kept.set(key, metadata)
  return metadata
}

const listOf = <T extends z.core.SomeType>(item: T, value: unknown) =>
  Array.isArray(value) ? z.array(item).parse(value) : []

async function request(
  release: InstalledRelease,
  address: string,
  fetcher: typeof fetch,
): Promise<RuntimeMetadata> {
  const response = await fetcher(address, { credentials: 'include', headers: { Accept: 'application/json' } })
  if (!response.ok) throw new Error(`RUNTIME_METADATA_HTTP_${response.status}`)
  const answer = await response.json()
  const isAsked =
    answer?.installationId === release.installationId &&
    answer.releaseId === release.releaseId &&
    answer.target === release.target &&
    typeof answer.appId === 'string' &&
    /^[\da-f]{64}$/.test(answer.artifactSha256) &&
    Array.isArray(answer.referencedKeys)
  // The App was updated to another release meanwhile.
  if (!isAsked) throw new Error('RUNTIME_METADATA_CHANGED')
  const keys: unknown[] = answer.referencedKeys
  return {
    ...answer,
    referencedKeys: [...new Set(keys.filter((key) => typeof key === 'string'))].sort(),
    resourceIndex: buildResourceIndex(answer.resourceIndex?.resources ?? []),
    localeIndex: validateLocaleIndex(answer.localeIndex),
    customViews: listOf(customViewSchema, answer.customViews),
    networkDomains: listOf(networkDomainSchema, answer.networkDomains),
    capabilities: listOf(capabilitySchema, answer.capabilities),
  }
}
