import type { RuntimeInvocation } from '../../contracts/apps/appContribution.ts'
import { withoutTrailingSlash } from '../../platform/trailingSlash.ts'
import { getApiOrigin } from '../../transport/apiOrigin.ts'

/** What runs: one release of one installation on one target. */
export type InstalledRelease = Pick<RuntimeInvocation, 'installationId' | 'releaseId' | 'target'>

/** Both are for tests and for Apps under development. */
export interface RequestOptions {
  apiBaseUrl?: string
  fetcher?: typeof fetch
}

export const apiBase = (apiBaseUrl = getApiOrigin()) => withoutTrailingSlash(apiBaseUrl)

export const runtimeAddress = (
  { installationId, target }: Omit<InstalledRelease, 'releaseId'>,
  apiBaseUrl?: string,
) => `${apiBase(apiBaseUrl)}/api/app-runtime/${encodeURIComponent(installationId)}/${target}`

/** Names the content, so that caches on the way may answer for it. */
export const publishedAddress = (
  { releaseId, target }: Omit<InstalledRelease, 'installationId'>,
  artifactSha256: string,
  apiBaseUrl?: string,
) =>
  `${apiBase(apiBaseUrl)}/api/app-runtime/published/${encodeURIComponent(releaseId)}/${target}/${artifactSha256}`
