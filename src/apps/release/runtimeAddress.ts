import type { RuntimeInvocation } from '../../contracts/apps/appContribution.ts'
import { withoutTrailingSlash } from '../../platform/trailingSlash.ts'
import { getApiOrigin } from '../../transport/apiOrigin.ts'

/** A release of an installation on a target. */
export type InstalledRelease = Pick<RuntimeInvocation, 'installationId' | 'releaseId' | 'target'>

/** Options for tests and Apps under development. */
export interface RequestOptions {
  apiBaseUrl?: string
  fetcher?: typeof fetch
}

export const apiBase = (apiBaseUrl = getApiOrigin()) => withoutTrailingSlash(apiBaseUrl)

export const runtimeAddress = (
  { installationId, target }: Omit<InstalledRelease, 'releaseId'>,
  apiBaseUrl?: string,
) => `${apiBase(apiBaseUrl)}/api/app-runtime/${encodeURIComponent(installationId)}/${target}`

/** Contains the digest, so that HTTP caches can store the response. */
export const publishedAddress = (
  { releaseId, target }: Omit<InstalledRelease, 'installationId'>,
  artifactSha256: string,
  apiBaseUrl?: string,
) =>
  `${apiBase(apiBaseUrl)}/api/app-runtime/published/${encodeURIComponent(releaseId)}/${target}/${artifactSha256}`
