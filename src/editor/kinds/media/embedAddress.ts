import { parseIframeUrl, parseTwitterUrl, parseVideoUrl } from '@platejs/media'
import { safeLinkUrl } from '../../../markdown/render/safeUrl.ts'
import type { Media } from '../../document/document.ts'
import { mediaTypeOf } from '../../writing/media/mediaLimits.ts'

/** A page of another site, as a medium stores it. */
export interface Embed {
  url: string
  provider?: string
  /** The address that was given, if `url` is that of the player. */
  sourceUrl?: string
}

/** Finds out what an address leads to. It may also be the code that a site offers for embedding. */
export function parseEmbed(text: string): Embed | undefined {
  const url = parseIframeUrl(text.trim())
  if (!/^https?:/i.test(url) || !safeLinkUrl(url)) return undefined
  const video = videoOf(url)
  return video ?? { url, provider: parseTwitterUrl(url)?.provider }
}

/** What a medium becomes with another address. One that doesn't tell the kind of its file changes nothing. */
export function typeAt({ url, provider }: Embed, before: Media['type']): Media['type'] {
  if (provider) return 'media_embed'
  const type = mediaTypeOf({ name: new URL(url).pathname, type: '', size: 0 })
  return type === 'file' ? before : type
}

/** The player of a video site. Undefined for all other pages. */
export function videoOf(address: string): Embed | undefined {
  const { url, provider, sourceUrl } = parseVideoUrl(address) ?? {}
  return url ? { url, provider, sourceUrl } : undefined
}
