import { trpcUrl } from '../../transport/apiOrigin.ts'
import { parsePublicBlogPath } from '../publicBlogPath.ts'

// Visitors of a blog see its first page without waiting for the code that shows it.
const input = parsePublicBlogPath(location.pathname, location.search)

if (input) {
  const batch = encodeURIComponent(JSON.stringify({ 0: { json: input } }))
  window.__quenzoPublicBlogHomePreload = {
    key: JSON.stringify(input),
    promise: fetch(`${trpcUrl()}/blog.home?batch=1&input=${batch}`, { credentials: 'include' })
      .then((response) => (response.ok ? response.json() : undefined))
      .then((answers) => answers?.[0]?.result?.data?.json)
      .catch(() => undefined),
  }
}
