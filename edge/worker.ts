import type { EdgeEnvironment } from './environment.ts'
import { formerAddress } from './formerAddress.ts'
import { isFileRequest } from './isFileRequest.ts'
import { crawledSeoPath, withFeedLink, withPublicBlogSeo } from './publicBlogSeo.ts'
import { withCacheControl } from './responses.ts'

// Their names change with their content.
const IMMUTABLE_ASSET_CACHE = 'public, max-age=31556952, immutable'
const LOCALE_CACHE = 'public, max-age=3600, s-maxage=86400, stale-while-revalidate=604800'
const BRAND_ASSET_CACHE = 'public, max-age=604800, stale-while-revalidate=2592000'
const MANIFEST_CACHE = 'public, max-age=86400, stale-while-revalidate=604800'
const REVALIDATE_CACHE = 'public, max-age=0, must-revalidate'

const cacheControls = [
  [/^\/(?:assets|fonts)\//, IMMUTABLE_ASSET_CACHE],
  [/^\/locales\/[^/]+\/translation\.json$/, LOCALE_CACHE],
  [/^\/(?:icons|emoji)\//, BRAND_ASSET_CACHE],
  // A companion plays another clip every two seconds, all day long.
  [/^\/companions\//, BRAND_ASSET_CACHE],
  [/^\/manifest\.json$/, MANIFEST_CACHE],
] as const

/** Stands before the files of the client: every address of the application gets the page, and crawlers its search tags. */
export default {
  async fetch(request: Request, env: EdgeEnvironment): Promise<Response> {
    const url = new URL(request.url)
    const isFile = isFileRequest(url.pathname)
    const isRead = request.method === 'GET' || request.method === 'HEAD'
    if (!isFile && !isRead) {
      return new Response('Not found', { status: 404, headers: { 'cache-control': 'no-store' } })
    }
    if (!isFile && url.pathname !== '/') {
      const shell = await env.ASSETS.fetch(shellRequest(request, url))
      const page = await withPublicBlogSeo(shell, request, env, url)
      const answer = withCacheControl(await withFeedLink(page, request, env, url), REVALIDATE_CACHE)
      // They are for people who were given the link. Posts have another address on their blog.
      if (/^\/(?:ai-)?share\b/.test(url.pathname)) answer.headers.set('x-robots-tag', 'noindex')
      return answer
    }
    const current = await env.ASSETS.fetch(request)
    const formerUrl = new URL(formerAddress(url.pathname), url)
    const isGone = current.status === 404 && formerUrl.pathname !== url.pathname
    const answer = isGone ? await env.ASSETS.fetch(new Request(formerUrl, request)) : current
    // During a deployment a module may be missing for a moment, which no cache may remember.
    if (answer.status === 404) return withCacheControl(answer, 'no-store')
    const cacheControl = cacheControls.find(([path]) => path.test(url.pathname))?.[1]
    return cacheControl ? withCacheControl(answer, cacheControl) : answer
  },
}

/** Asks for "/": under its own name the page would be answered with a redirect. */
function shellRequest(request: Request, url: URL): Request {
  const shell = new Request(new URL('/', url), request)
  // Tags can't be added to an answer without the whole page.
  if (crawledSeoPath(request, url)) {
    for (const name of ['if-none-match', 'if-modified-since', 'range']) shell.headers.delete(name)
  }
  return shell
}
