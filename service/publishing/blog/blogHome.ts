import { sql } from 'kysely'
import type { z } from 'zod'
import type { BlogHome } from '../../../src/contracts/publishing/blog.ts'
import type { blogInputs } from '../../../src/contracts/publishing/blogInputs.ts'
import { listed } from '../../database/listed.ts'
import type { Database } from '../../database/openDatabase.ts'
import { isTagged } from '../../notes/noteParts.ts'
import { isFoundByVisitors } from '../../notes/searchNotes.ts'
import { nameOf } from '../../tags/tagTree.ts'
import type { Visit } from '../Visit.ts'
import { blogProfile } from './blogProfile.ts'
import { postSummaries } from './postSummaries.ts'
import { publicPosts } from './publicPosts.ts'
import { findPublicBlog } from './readBlog.ts'

const postsPerPage = 12

/** Only the most used tags, to limit the response. */
const mostTags = 100

const kinds = { articles: 'NOTE', notes: 'QUENZ' } as const

const noBlog: BlogHome = {
  profile: null,
  counts: { all: 0, articles: 0, notes: 0 },
  facets: { tags: [], years: [] },
  posts: [],
  totalPages: 0,
  canManage: false,
}

/** Returns a page of a public blog. Each facet counts the posts that match all other filters. */
export async function readBlogHome(
  visit: Visit,
  { slug, page, kind, query, tag, year, timezoneOffset }: z.output<typeof blogInputs.home>,
): Promise<BlogHome> {
  const { database } = visit
  const blog = await findPublicBlog(database, { username: slug })
  if (!blog) return noBlog

  const posts = await publicPosts(database)
    .where('blogPost.ownerId', '=', blog.ownerId)
    .select(['blogPost.noteId', 'type', 'publishedAt'])
    .select([
      (tag ? isTagged(blog.ownerId, tag) : sql<0 | 1>`1`).as('hasTag'),
      (query ? isFoundByVisitors(query) : sql<0 | 1>`1`).as('holdsQuery'),
    ])
    .orderBy('publishedAt', 'desc')
    .execute()
  type Post = (typeof posts)[number]

  const yearOf = ({ publishedAt }: Post) => new Date(publishedAt - timezoneOffset * 60_000).getUTCFullYear()
  const filters = {
    kind: ({ type }: Post) => kind === 'all' || type === kinds[kind],
    tag: (post: Post) => post.hasTag === 1,
    query: (post: Post) => post.holdsQuery === 1,
    year: (post: Post) => year === undefined || yearOf(post) === year,
  }
  const found = (without?: keyof typeof filters) =>
    posts.filter((post) => Object.entries(filters).every(([name, fits]) => name === without || fits(post)))

  const ofAnyKind = found('kind')
  const articles = ofAnyKind.filter(({ type }) => type === kinds.articles).length
  const shown = found()
  const totalPages = Math.ceil(shown.length / postsPerPage)
  // Posts may have gone since a page was the last.
  const start = (Math.min(page, totalPages) - 1) * postsPerPage
  return {
    profile: await blogProfile(visit, blog),
    counts: { all: ofAnyKind.length, articles, notes: ofAnyKind.length - articles },
    facets: {
      tags: await countTags(database, found('tag')),
      years: [...Map.groupBy(found('year'), yearOf)].map(([year, { length }]) => ({ year, count: length })),
    },
    posts: await postSummaries(
      database,
      shown.slice(start, start + postsPerPage).map(({ noteId }) => noteId),
    ),
    totalPages,
    canManage: blog.ownerId === visit.userId,
  }
}

async function countTags(database: Database, posts: { noteId: string }[]) {
  const tags = await database
    .selectFrom(listed(posts.map(({ noteId }) => noteId)))
    .innerJoin('noteTag', 'noteTag.noteId', 'listed.value')
    .select((eb) => ['path', eb.fn.countAll<number>().as('count')])
    .groupBy('path')
    .orderBy('count', 'desc')
    .orderBy('path')
    .limit(mostTags)
    .execute()
  return tags.map(({ path, count }) => ({ path, name: nameOf(path), count }))
}
