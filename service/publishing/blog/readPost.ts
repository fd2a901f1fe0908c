import type { PostBlog, PublicShareReply } from '../../../src/contracts/publishing/publicShare.ts'
import type { Database } from '../../database/openDatabase.ts'
import { readSharedNote } from '../publicNote.ts'
import type { Visit } from '../Visit.ts'
import { postSummaries, postTitle } from './postSummaries.ts'
import { publicPosts } from './publicPosts.ts'
import { type Blog, findPublicBlog, readBlog } from './readBlog.ts'
import { shownAuthor } from './shownAuthor.ts'
import { withPostLinks } from './withPostLinks.ts'

const postBlog = ({ username, title, colorMode, showAvatar, showName, ...blog }: Blog): PostBlog => ({
  username,
  title,
  colorMode,
  showAvatar,
  showName,
  commentsEnabled: blog.commentsEnabled,
  hidePoweredBy: blog.hidePoweredBy,
})

/** Returns a post with its blog's settings. */
export async function readPost(
  visit: Visit,
  { slug, token, password }: { slug: string; token: string; password?: string },
): Promise<PublicShareReply> {
  const { database } = visit
  const blog = await findPublicBlog(database, { username: slug })
  const post = blog && (await findPost(database, token))
  if (!post || post.ownerId !== blog.ownerId) return { data: null }
  const reply = await readSharedNote(visit, token, password)
  if (!reply.data) return reply
  return {
    ...(await withPostLinks(database, reply, blog)),
    theme: blog.theme,
    author: reply.author && shownAuthor(reply.author, blog),
    publishedAt: new Date(post.publishedAt),
    profile: postBlog(blog),
    navigation: {
      previous: await neighbour(database, post, 'older'),
      next: await neighbour(database, post, 'newer'),
    },
  }
}

/**
 * Returns a shared note with a link to its author's blog. There is no link if it would reveal a name or avatar that the
 * blog hides, or the author of an anonymous note.
 */
export async function readDirectShare(
  visit: Visit,
  token: string,
  password?: string,
  longestText?: number,
): Promise<PublicShareReply> {
  const { database } = visit
  const reply = await readSharedNote(visit, token, password, longestText)
  if (!reply.data) return reply
  const { ownerId } = await database
    .selectFrom('noteShare')
    .innerJoin('note', 'note.id', 'noteShare.noteId')
    .select('ownerId')
    .where('token', '=', token)
    .executeTakeFirstOrThrow()
  const blog = await readBlog(database, ownerId)
  if (!blog.enabled) return withPostLinks(database, reply)
  const { username, title, showName, showAvatar } = blog
  const post = await findPost(database, token)
  const publishedAt = post && new Date(post.publishedAt)
  if (!reply.author) return { ...(await withPostLinks(database, reply)), publishedAt }
  const isNamed = post !== undefined || (showName && showAvatar)
  const shown = await withPostLinks(database, reply, isNamed ? blog : undefined)
  if (!post) return { ...shown, authorProfile: isNamed ? { username, title } : null }
  return {
    ...shown,
    author: shownAuthor(reply.author, blog),
    publishedAt,
    profile: postBlog(blog),
    authorProfile: { username, title },
  }
}

const findPost = (database: Database, token: string) =>
  database
    .selectFrom('blogPost')
    .innerJoin('noteShare', 'noteShare.noteId', 'blogPost.noteId')
    .select(['ownerId', 'publishedAt'])
    .where('token', '=', token)
    .executeTakeFirst()

async function neighbour(
  database: Database,
  { ownerId, publishedAt }: { ownerId: string; publishedAt: number },
  side: 'older' | 'newer',
) {
  const isOlder = side === 'older'
  const post = await publicPosts(database)
    .where('blogPost.ownerId', '=', ownerId)
    .where('publishedAt', isOlder ? '<' : '>', publishedAt)
    .orderBy('publishedAt', isOlder ? 'desc' : 'asc')
    .select('blogPost.noteId')
    .limit(1)
    .executeTakeFirst()
  const [summary] = post ? await postSummaries(database, [post.noteId]) : []
  return summary ? { token: summary.token, title: postTitle(summary) } : null
}
