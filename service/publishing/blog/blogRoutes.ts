import type { ServerResponse } from 'node:http'
import type { Database } from '../../database/openDatabase.ts'
import { answerJson, answerMessage, type Handler } from '../../http/answers.ts'
import type { Visit } from '../Visit.ts'
import { blogSeo } from './blogSeo.ts'
import { atomFeed, rssFeed, sitemap } from './feeds.ts'
import { postSummaries } from './postSummaries.ts'
import { publicPosts } from './publicPosts.ts'
import { type Blog, findPublicBlog } from './readBlog.ts'

interface Site extends Visit {
  /** The origin of the public pages. */
  publicOrigin: string
}

const newest = 20
const mostEntries = 100

const newestPosts = async (database: Database, { ownerId }: Blog, count: number) => {
  const posts = await publicPosts(database)
    .where('blogPost.ownerId', '=', ownerId)
    .orderBy('publishedAt', 'desc')
    .limit(count)
    .select('blogPost.noteId')
    .execute()
  return postSummaries(
    database,
    posts.map(({ noteId }) => noteId),
  )
}

const answerXml = (response: ServerResponse, type: string, text: string) =>
  response.writeHead(200, { 'content-type': `${type}; charset=utf-8` }).end(text)

/** Handles /api/blog: feeds, site maps and metadata for crawlers. */
export function blogRoutes({ publicOrigin: origin, ...visit }: Site): Handler {
  const { database } = visit
  return async (_, response, url) => {
    const notFound = () => answerMessage(response, 404, 'Not found')
    const [user = '', ...rest] = url.pathname.split('/').slice(3).map(decodeURIComponent)
    const slug = user.toLowerCase()
    const file = rest.at(-1)
    if (file === 'seo.json' && rest.length <= 2) {
      const seo = await blogSeo(visit, slug, rest.length === 2 ? rest[0] : undefined)
      return seo ? answerJson(response, 200, seo) : notFound()
    }
    const blog = rest.length === 1 ? await findPublicBlog(database, { username: slug }) : undefined
    if (!blog) return notFound()
    if (file === 'rss.xml') {
      const posts = await newestPosts(database, blog, newest)
      const feed = rssFeed({ blog, posts, origin, self: origin + url.pathname })
      return void answerXml(response, 'application/rss+xml', feed)
    }
    if (file === 'sitemap.xml') {
      const posts = await publicPosts(database)
        .where('blogPost.ownerId', '=', blog.ownerId)
        .select(['token', 'note.updatedAt'])
        .execute()
      return void answerXml(response, 'application/xml', sitemap({ blog, posts, origin }))
    }
    notFound()
  }
}

/** An account's Atom feed, which cards of its notes link to: `/api/rss/<account>/atom`. */
export function accountFeedRoute({ publicOrigin: origin, database }: Site): Handler {
  return async (_, response, url) => {
    const [, ownerId] = /^\/api\/rss\/([^/]+)\/atom$/.exec(url.pathname) ?? []
    const blog = ownerId && (await findPublicBlog(database, { ownerId }))
    if (!blog) return answerMessage(response, 404, 'Not found')
    const rows = Number(url.searchParams.get('row')) || newest
    const posts = await newestPosts(database, blog, Math.min(Math.max(1, Math.floor(rows)), mostEntries))
    const feed = atomFeed({ blog, posts, origin, self: origin + url.pathname + url.search })
    answerXml(response, 'application/atom+xml', feed)
  }
}
