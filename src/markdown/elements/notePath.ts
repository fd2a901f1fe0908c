import { getApiOrigin } from '../../transport/apiOrigin.ts'

/** The path of another note, if the link leads to one of this site, or of the service, which can have an address of its own. */
export function notePath(href: string): string | undefined {
  const { origin } = window.location
  if (!URL.canParse(href, origin)) return undefined
  const address = new URL(href, origin)
  return [origin, getApiOrigin()].includes(address.origin) && address.pathname === '/detail'
    ? address.pathname + address.search
    : undefined
}
