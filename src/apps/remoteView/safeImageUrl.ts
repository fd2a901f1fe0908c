import type { ArtifactResource } from '../release/ArtifactResourceCache.ts'

/** The address of a picture, if the page itself serves it: any other host would learn who looks at it. */
export function safeImageUrl(resource: ArtifactResource | undefined): string | undefined {
  if (resource?.kind !== 'url' || !resource.url) return undefined
  if (resource.url.startsWith('blob:')) return resource.url
  const { href, origin } = window.location
  const url = URL.canParse(resource.url, href) ? new URL(resource.url, href) : undefined
  return url?.origin === origin && /^https?:$/.test(url.protocol) ? url.href : undefined
}
