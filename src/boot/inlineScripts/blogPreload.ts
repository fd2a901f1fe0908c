import { trpcUrl } from '../../transport/apiOrigin.ts'
import { parsePublicBlogPath } from '../../transport/publicBlogPath.ts'
import { isSignOutPending } from '../../transport/session/signOutMark.ts'

// Fetches a public blog's first page in parallel with the code.
const input = parsePublicBlogPath(location.pathname, location.search)

// The cookie of a user who signed out offline is still valid.
if (input && !isSignOutPending()) {
  const batch = encodeURIComponent(JSON.stringify({ 0: { json: input } }))
  window.__quenzoPublicBlogHomePreload = {
    key: JSON.stringify(input),
    promise: fetch(`${trpcUrl()}/blog.home?batch=1&input=${batch}`, { credentials: 'include' })
      .then((response) => (response.ok ? response.json() : undefined))
      .then((answers) => answers?.[0]?.result?.data?.json)
      .catch(() => undefined),
  }
}
