import type { ArtifactResource } from '../release/ArtifactResourceCache.ts'

/** Returns a picture's URL if it has the page's own origin. Other hosts could track users. */
export function safeImageUrl(resource: ArtifactResource | undefined): string | undefined {
  if (resource?.kind !== 'url' || !resource.url) return undefined
  if (resource.url.startsWith('blob:')) return resource.url
  const { href, origin } = window.location
  const url = URL.canParse(resource.url, href) ? new URL(resource.url, href) : undefined
  return url?.origin === origin && /^https?:$/.test(url.protocol) ? url.href : undefined
}
