import { useEffect } from 'react'

interface PublicSeoHeadProps {
  title: string
  description: string
  canonical: string
  /** The preview picture. */
  image?: string
  type?: 'website' | 'article'
  author?: string
  publishedAt?: string
  modifiedAt?: string
  /** The address of the blog's feed. */
  feedUrl?: string
  /** Structured data for search engines. */
  jsonLd?: object
}

const siteName = 'Quenzo Cloud'

/** Updates title and meta tags in place. React would add duplicates of those in the served HTML. */
export function PublicSeoHead({
  title,
  description,
  canonical,
  image,
  type = 'website',
  author,
  publishedAt,
  modifiedAt,
  feedUrl,
  jsonLd,
}: PublicSeoHeadProps) {
  useEffect(() => {
    const fullTitle = title.includes(siteName) ? title : `${title} · ${siteName}`
    const inArticle = (value: string | undefined) => (type === 'article' ? value : undefined)
    document.title = fullTitle
    setMeta('name', 'description', description)
    setMeta('name', 'robots', 'index, follow, max-image-preview:large')
    setMeta('property', 'og:site_name', siteName)
    setMeta('property', 'og:title', fullTitle)
    setMeta('property', 'og:description', description)
    setMeta('property', 'og:type', type)
    setMeta('name', 'twitter:card', image ? 'summary_large_image' : 'summary')
    setMeta('name', 'twitter:title', fullTitle)
    setMeta('name', 'twitter:description', description)
    setMeta('property', 'og:image', image)
    setMeta('name', 'twitter:image', image)
    setMeta('property', 'og:url', canonical)
    setMeta('property', 'article:published_time', inArticle(publishedAt))
    setMeta('property', 'article:modified_time', inArticle(modifiedAt))
    setMeta('name', 'author', inArticle(author))
    setCanonical(canonical)
    setFeed(feedUrl, title)
  }, [title, description, canonical, image, type, author, publishedAt, modifiedAt, feedUrl])

  const data = jsonLd && JSON.stringify(jsonLd)
  useEffect(() => {
    if (!data) return
    const script = document.createElement('script')
    script.type = 'application/ld+json'
    script.dataset.publicJsonld = 'true'
    script.textContent = data
    document.head.append(script)
    return () => script.remove()
  }, [data])

  return null
}

/** Without a value, the tag is removed. */
function setMeta(attribute: 'name' | 'property', key: string, value: string | undefined) {
  const found = document.head.querySelector<HTMLMetaElement>(`meta[${attribute}="${key}"]`)
  if (!value) {
    found?.remove()
    return
  }
  const meta = found ?? document.createElement('meta')
  meta.content = value
  if (found) return
  meta.setAttribute(attribute, key)
  meta.dataset.publicSeo = 'true'
  document.head.append(meta)
}

function setCanonical(address: string) {
  const found = document.head.querySelector<HTMLLinkElement>('link[rel="canonical"]')
  const link = found ?? document.createElement('link')
  link.href = address
  if (found) return
  link.rel = 'canonical'
  link.dataset.publicSeo = 'true'
  document.head.append(link)
}

function setFeed(address: string | undefined, title: string) {
  const found = document.head.querySelector<HTMLLinkElement>('link[data-public-feed]')
  if (!address) {
    found?.remove()
    return
  }
  const link = found ?? document.createElement('link')
  link.href = address
  link.title = title
  if (found) return
  link.rel = 'alternate'
  link.type = 'application/rss+xml'
  link.dataset.publicFeed = 'true'
  document.head.append(link)
}
