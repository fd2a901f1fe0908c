import type { BlogSeo } from '../src/contracts/publishing/blog.ts'

const siteName = 'Quenzo Cloud'

/** The tags for the head of a page: `canonical` is its address, `image` that of its preview picture. */
export function searchTags(seo: Partial<BlogSeo>, canonical: string, image: string | null): string {
  const isArticle = seo.kind === 'article'
  const title = pageTitle(seo)
  const meta = (attribute: 'name' | 'property', key: string, content: unknown) =>
    `<meta ${attribute}="${key}" content="${escapeHtml(content)}" />`
  return [
    `<title>${escapeHtml(title)}</title>`,
    meta('name', 'description', seo.description),
    meta('name', 'robots', 'index, follow, max-image-preview:large'),
    meta('property', 'og:site_name', siteName),
    meta('property', 'og:title', title),
    meta('property', 'og:description', seo.description),
    meta('property', 'og:type', isArticle ? 'article' : 'website'),
    meta('property', 'og:url', canonical),
    `<link rel="canonical" href="${escapeHtml(canonical)}" />`,
    meta('name', 'twitter:card', image ? 'summary_large_image' : 'summary'),
    meta('name', 'twitter:title', title),
    meta('name', 'twitter:description', seo.description),
    image && meta('property', 'og:image', image),
    image && meta('name', 'twitter:image', image),
    isArticle && seo.publishedAt && meta('property', 'article:published_time', seo.publishedAt),
    isArticle && seo.updatedAt && meta('property', 'article:modified_time', seo.updatedAt),
    `<script type="application/ld+json" data-server-seo>${structuredData(seo, canonical, image)}</script>`,
  ]
    .filter(Boolean)
    .join('\n')
}

function pageTitle({ kind, title, siteTitle }: Partial<BlogSeo>): string {
  const own = String(title ?? '')
  if (own.includes(siteName)) return own
  // A post without a title is called like its blog.
  const names = new Set([own, kind === 'article' && siteTitle, siteName])
  return [...names].filter(Boolean).join(' · ')
}

function structuredData(seo: Partial<BlogSeo>, canonical: string, image: string | null): string {
  const context = { '@context': 'https://schema.org' }
  const author = seo.author ? { '@type': 'Person', name: seo.author } : undefined
  const data =
    seo.kind === 'article'
      ? {
          ...context,
          '@type': 'BlogPosting',
          headline: seo.title,
          description: seo.description,
          url: canonical,
          mainEntityOfPage: canonical,
          image,
          datePublished: seo.publishedAt,
          dateModified: seo.updatedAt,
          author,
        }
      : {
          ...context,
          '@type': 'Blog',
          name: seo.title,
          description: seo.description,
          url: canonical,
          author,
          dateModified: seo.updatedAt,
        }
  // A text with "</script>" in it would end the element.
  return JSON.stringify(data, (_, value) => value ?? undefined).replaceAll('<', '\\u003c')
}

const signs: Record<string, string> = { '&': '&amp;', '<': '&lt;', '>': '&gt;', '"': '&quot;', "'": '&#39;' }

const escapeHtml = (value: unknown): string =>
  String(value ?? '').replace(/[&<>"']/g, (sign) => signs[sign] ?? sign)

/** The tags that the page has for all addresses alike, each with the white space before it. */
const genericTags = [
  /\s*<title\b[^>]*>[\s\S]*?<\/title>/i,
  /\s*<meta\s+(?:name|property)="(?:description|robots|(?:og|twitter):[^"]*)"(?:"[^"]*"|[^">])*>/gi,
  /\s*<link\s+rel="canonical"(?:"[^"]*"|[^">])*>/gi,
  /\s*<script\s+type="application\/ld\+json"\s+data-server-seo\b[^>]*>[\s\S]*?<\/script>/gi,
]

export const stripGenericSeo = (html: string): string =>
  genericTags.reduce((text, tags) => text.replace(tags, ''), html)

/** Puts tags in place of the generic ones. */
export function injectSeo(html: string, tags: string): string {
  const stripped = stripGenericSeo(html)
  const end = stripped.indexOf('</head>')
  return end < 0 ? stripped : `${stripped.slice(0, end)}${tags}\n${stripped.slice(end)}`
}
