import { normalizePath } from '../../platform/trailingSlash.ts'

/** Their addresses hold what somebody came for, and must survive a sign-in on the way. */
const resumedPages = ['/activate', '/settings']

/**
 * Where a sign-in that began at this address ends: a public page names itself in `redirect`. Other sites may link here
 * too, but get nobody sent on to them.
 */
export function addressAfterSignIn({
  origin,
  pathname,
  search,
}: Pick<Location, 'origin' | 'pathname' | 'search'>) {
  if (resumedPages.includes(normalizePath(pathname))) return pathname + search
  const redirect = URL.parse(new URLSearchParams(search).get('redirect') ?? '/', origin)
  if (redirect?.origin !== origin) return '/'
  // "/.//evil.example" is a path of this site, but its short form "//evil.example" names another one.
  return redirect.pathname.replace(/^\/+/, '/') + redirect.search + redirect.hash
}
