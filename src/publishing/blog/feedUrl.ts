import { getApiOrigin } from '../../transport/apiOrigin.ts'

/** What the service writes for programs that read the blog. */
export const feedUrl = (slug: string, file: 'rss.xml' | 'sitemap.xml') =>
  `${getApiOrigin()}/api/blog/${slug}/${file}`
