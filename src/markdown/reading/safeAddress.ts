import { apiUrl, getApiOrigin } from '../../transport/apiOrigin.ts'

const urlOf = (address: string) => {
  try {
    return new URL(apiUrl(address))
  } catch {
    return undefined
  }
}

/** An address that a link may lead to. Notes come from other people too: theirs could run a script. */
export function linkAddress(address: string | null): string | undefined {
  if (!address || address.startsWith('#')) return undefined
  const url = urlOf(address)
  return url && /^(?:https?|mailto|tel):$/.test(url.protocol) ? url.href : undefined
}

/** Asking for one of these can be enough to sign the reader in as somebody else. */
const isOfAccounts = ({ hostname, pathname }: URL) =>
  // Not the origin: browsers ask for "http:" pictures of a secure page by "https:".
  hostname === urlOf(getApiOrigin())?.hostname && pathname.startsWith('/api/auth/')

/** The address of a picture, a film or a sound. */
export function mediaAddress(address: string | null): string | undefined {
  const url = address ? urlOf(address) : undefined
  if (!url || isOfAccounts(url)) return undefined
  return /^(?:https?|blob):$/.test(url.protocol) || /^data:(?:image|audio|video)\//.test(url.href)
    ? url.href
    : undefined
}
