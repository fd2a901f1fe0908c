import { apiUrl, getApiOrigin } from '../../transport/apiOrigin.ts'

const parseUrl = (address: string) => {
  try {
    return new URL(apiUrl(address))
  } catch {
    return undefined
  }
}

/** The URL of a link in a note, unless its scheme could run a script: notes also come from other people. */
export function safeLinkUrl(address: string | null): string | undefined {
  if (!address || address.startsWith('#')) return undefined
  const url = parseUrl(address)
  return url && /^(?:https?|mailto|tel):$/.test(url.protocol) ? url.href : undefined
}

/** A GET request to one of these can be enough to sign the reader in as somebody else. */
const isAccountUrl = ({ hostname, pathname }: URL) =>
  // Compares hosts, not origins: on a secure page, browsers upgrade "http:" images to "https:".
  hostname === parseUrl(getApiOrigin())?.hostname && plainPath(pathname).startsWith('/api/auth/')

/** As servers read it: "/%61pi//auth" is "/api/auth". */
const plainPath = (pathname: string) =>
  pathname
    .replace(/%([\da-f]{2})/gi, (_, code: string) => String.fromCharCode(Number.parseInt(code, 16)))
    .replace(/[/\\]+/g, '/')

/** The URL of an image, video or audio file in a note, if it is safe to load. */
export function safeMediaUrl(address: string | null): string | undefined {
  const url = address ? parseUrl(address) : undefined
  if (!url || isAccountUrl(url)) return undefined
  return /^(?:https?|blob):$/.test(url.protocol) || /^data:(?:image|audio|video)\//.test(url.href)
    ? url.href
    : undefined
}
