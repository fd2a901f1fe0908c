import type { BlogSeo } from '../src/contracts/publishing/blog.ts'
import type { EdgeEnvironment } from './environment.ts'
import { htmlResponse } from './responses.ts'
import { injectSeo, searchTags } from './searchTags.ts'

/** Search engines, and the programs that draw previews of links. */
const SEO_CRAWLER =
  /bot|crawler|spider|slurp|facebookexternalhit|twitterbot|linkedinbot|slackbot|discordbot|whatsapp|telegrambot|applebot|google-inspectiontool/i

/** Where the client's own service answers, if the build names one. */
const DEFAULT_API_ORIGIN: string | undefined = import.meta.env?.VITE_API_ORIGIN

/** Seconds for which the runtime keeps what the service tells of a blog. */
const seoCache = 120

/** The runtime's own option for what it fetches. Others ignore it. */
interface CachedRequest extends RequestInit {
  cf: { cacheEverything: boolean; cacheTtl: number }
}

const blogAddress = /^\/@([^/]+)(?:\/n\/([^/]+))?\/?$/

const apiOrigin = (env: EdgeEnvironment) =>
  (env.PUBLIC_API_ORIGIN || DEFAULT_API_ORIGIN || '').replace(/\/+$/, '')

function publicBlogSeoPath(pathname: string): string | null {
  const [, user, token] = blogAddress.exec(pathname) ?? []
  if (!user) return null
  return `/api/blog/${[user, ...(token ? [token] : [])].map(encodeURIComponent).join('/')}/seo.json`
}

/** Where the service describes the blog or post that a crawler reads; null for all other requests. */
export const crawledSeoPath = (request: Request, url: URL): string | null =>
  request.method === 'GET' && SEO_CRAWLER.test(request.headers.get('user-agent') ?? '')
    ? publicBlogSeoPath(url.pathname)
    : null

function absoluteUrl(value: string | undefined, base: string): string | null {
  return value ? (URL.parse(value, base)?.href ?? null) : null
}

/** Gives crawlers of public blogs the page with the tags of what they read. Without the service it stays as it is. */
export async function withPublicBlogSeo(
  shell: Response,
  request: Request,
  env: EdgeEnvironment,
  url: URL,
): Promise<Response> {
  const path = crawledSeoPath(request, url)
  if (!path) return shell
  const origin = apiOrigin(env)
  const options: CachedRequest = {
    headers: { accept: 'application/json' },
    cf: { cacheEverything: true, cacheTtl: seoCache },
  }
  const answer = await (env.SERVICE ?? globalThis).fetch(origin + path, options).catch(() => undefined)
  if (!answer) return shell

  const html = await shell.text()
  if (answer.status === 404) {
    return htmlResponse(shell, injectSeo(html, '<meta name="robots" content="noindex, nofollow" />'), 404)
  }
  // Older services may leave members out.
  const seo: Partial<BlogSeo> | undefined = answer.ok ? await answer.json().catch(() => undefined) : undefined
  if (!seo) return htmlResponse(shell, html)
  const canonical = url.origin + (url.pathname.replace(/\/+$/, '') || '/')
  return htmlResponse(shell, injectSeo(html, searchTags(seo, canonical, absoluteUrl(seo.image, origin))))
}

/** Names a blog's feed in its pages: feed readers run no scripts. */
export async function withFeedLink(
  page: Response,
  { method }: Request,
  env: EdgeEnvironment,
  { pathname }: URL,
): Promise<Response> {
  const [, user] = blogAddress.exec(pathname) ?? []
  if (!user || method !== 'GET' || !page.ok) return page
  const feed = `${apiOrigin(env)}/api/blog/${encodeURIComponent(user)}/rss.xml`
  const link = `<link rel="alternate" type="application/rss+xml" href="${feed}" data-public-feed />`
  return htmlResponse(page, (await page.text()).replace('</head>', `${link}\n</head>`))
}
