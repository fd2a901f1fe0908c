/** The path of another note, if the link leads to one of this site. */
export function notePath(href: string): string | undefined {
  const { origin } = window.location
  if (!URL.canParse(href, origin)) return undefined
  const address = new URL(href, origin)
  return address.origin === origin && address.pathname === '/detail'
    ? address.pathname + address.search
    : undefined
}
