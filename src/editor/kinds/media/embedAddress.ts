import { parseIframeUrl, parseTwitterUrl, parseVideoUrl } from '@platejs/media'
import { safeLinkUrl } from '../../../markdown/render/safeUrl.ts'
import type { Media } from '../../document/document.ts'
import { mediaTypeOf } from '../../writing/media/mediaLimits.ts'
import { withScheme } from '../link/saveLink.ts'

/** A page of another site, as a medium stores it. */
interface Embed {
  url: string
  provider?: string
  /** The address that was given, if `url` is that of the player. */
  sourceUrl?: string
}

/** Whether an address is the path of an uploaded file. Any other path may do something when it is loaded. */
const isUploaded = (address: string) =>
  /^\/api\/file\/[^/\\]+$/.test(address) && pathOf(address).startsWith('/api/file/')

const pathOf = (address: string) => new URL(address, window.location.origin).pathname

/** Finds out what an address leads to. It may also be the code that a site offers for embedding. */
export function parseEmbed(text: string): Embed | undefined {
  if (isUploaded(text.trim())) return { url: text.trim() }
  const url = withScheme(parseIframeUrl(text.trim()))
  if (!/^https?:/i.test(url) || !safeLinkUrl(url)) return undefined
  const video = videoOf(url)
  return video ?? { url, provider: parseTwitterUrl(url)?.provider }
}

/** What a medium becomes with another address. One that doesn't tell the kind of its file changes nothing. */
export function typeAt({ url, provider }: Embed, before: Media['type']): Media['type'] {
  if (provider) return 'media_embed'
  const type = mediaTypeOf({ name: pathOf(url), type: '', size: 0 })
  if (type !== 'file') return type
  // A page of this service must not run inside of a note.
  return before === 'media_embed' && isUploaded(url) ? 'file' : before
}

/** The player of a video site. Undefined for all other pages. */
export function videoOf(address: string): Embed | undefined {
  const { url, provider, sourceUrl } = parseVideoUrl(address) ?? {}
  return url ? { url, provider, sourceUrl } : undefined
}
