import { normalizePath } from '../../platform/trailingSlash.ts'

/** Pages whose query must survive the sign-in. */
const resumedPages = ['/activate', '/settings']

/** Where a sign-in redirects. Never to another origin: an open redirect would help phishing. */
export function addressAfterSignIn({
  origin,
  pathname,
  search,
}: Pick<Location, 'origin' | 'pathname' | 'search'>) {
  if (resumedPages.includes(normalizePath(pathname))) return pathname + search
  const address = new URLSearchParams(search).get('redirect') ?? '/'
  // Safari has no `URL.parse` before version 18.
  const redirect = URL.canParse(address, origin) ? new URL(address, origin) : undefined
  if (redirect?.origin !== origin) return '/'
  // "/.//evil.example" is normalized to "//evil.example", which is another origin.
  return redirect.pathname.replace(/^\/+/, '/') + redirect.search + redirect.hash
}
