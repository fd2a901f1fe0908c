import { getApiOrigin } from '../../transport/apiOrigin.ts'

export const feedUrl = (slug: string, file: 'rss.xml' | 'sitemap.xml') =>
  `${getApiOrigin()}/api/blog/${slug}/${file}`
