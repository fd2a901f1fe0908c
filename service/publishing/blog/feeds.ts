import type { BlogPostSummary } from '../../../src/contracts/publishing/blog.ts'
import { postTitle } from './postSummaries.ts'
import type { Blog } from './readBlog.ts'
import { authorName } from './shownAuthor.ts'

interface Feed {
  blog: Blog
  posts: BlogPostSummary[]
  /** The origin of the blog's pages. */
  origin: string
  /** URL of the feed itself. */
  self: string
}

/** XML 1.0 doesn't allow most control characters, not even escaped. */
const unwritable = /[^\t\n\r\u0020-\ud7ff\ue000-\ufffd\u{10000}-\u{10ffff}]/gu

const escapeXml = (text: string) =>
  text
    .toWellFormed()
    .replace(unwritable, '')
    .replace(/[<>&"']/g, (sign) => `&#${sign.charCodeAt(0)};`)

const element = (name: string, text: string) => `<${name}>${escapeXml(text)}</${name}>`

const xml = (...lines: string[]) => ['<?xml version="1.0" encoding="UTF-8"?>', ...lines, ''].join('\n')

const addressOf = ({ blog, origin }: Pick<Feed, 'blog' | 'origin'>, token?: string) =>
  `${origin}/@${blog.username}${token ? `/n/${token}` : ''}`

/** A post of a picture alone is called like its blog. */
const titleOf = ({ blog }: Feed, post: BlogPostSummary) => postTitle(post) || blog.title

/** Readers get all posts again if it changes, so it has no name of the blog. */
const idOf = ({ origin }: Feed, token: string) => `${origin}/share/${token}`

/** Readers show a post again if this is newer. A post may be older than its publication. */
const changeOf = ({ publishedAt, updatedAt }: BlogPostSummary) =>
  Math.max(new Date(publishedAt).getTime(), new Date(updatedAt).getTime())

const latest = ({ posts, blog }: Feed) =>
  new Date(posts.length > 0 ? Math.max(...posts.map(changeOf)) : blog.updatedAt)

export const rssFeed = (feed: Feed) =>
  xml(
    '<rss version="2.0" xmlns:atom="http://www.w3.org/2005/Atom"><channel>',
    element('title', feed.blog.title),
    element('link', addressOf(feed)),
    element('description', feed.blog.description || feed.blog.title),
    `<atom:link href="${escapeXml(feed.self)}" rel="self" type="application/rss+xml" />`,
    element('lastBuildDate', latest(feed).toUTCString()),
    ...feed.posts.flatMap((post) => [
      '<item>',
      element('title', titleOf(feed, post)),
      element('link', addressOf(feed, post.token)),
      element('guid', idOf(feed, post.token)),
      element('pubDate', new Date(post.publishedAt).toUTCString()),
      element('description', post.excerpt),
      ...post.tags.map(({ name }) => element('category', name)),
      '</item>',
    ]),
    '</channel></rss>',
  )

export const atomFeed = (feed: Feed) =>
  xml(
    '<feed xmlns="http://www.w3.org/2005/Atom">',
    element('title', feed.blog.title),
    element('id', addressOf(feed)),
    `<link href="${escapeXml(addressOf(feed))}" />`,
    `<link href="${escapeXml(feed.self)}" rel="self" />`,
    element('updated', latest(feed).toISOString()),
    `<author>${element('name', authorName(feed.blog))}</author>`,
    ...feed.posts.flatMap((post) => [
      '<entry>',
      element('title', titleOf(feed, post)),
      element('id', idOf(feed, post.token)),
      `<link href="${escapeXml(addressOf(feed, post.token))}" />`,
      element('published', new Date(post.publishedAt).toISOString()),
      element('updated', new Date(changeOf(post)).toISOString()),
      element('summary', post.excerpt),
      '</entry>',
    ]),
    '</feed>',
  )

interface Sitemap extends Pick<Feed, 'blog' | 'origin'> {
  posts: { token: string; updatedAt: number }[]
}

export const sitemap = (site: Sitemap) =>
  xml(
    '<urlset xmlns="http://www.sitemaps.org/schemas/sitemap/0.9">',
    `<url>${element('loc', addressOf(site))}</url>`,
    ...site.posts.map(
      ({ token, updatedAt }) =>
        `<url>${element('loc', addressOf(site, token))}${element('lastmod', new Date(updatedAt).toISOString())}</url>`,
    ),
    '</urlset>',
  )
