import { TRPCError } from '@trpc/server'
import type { FollowedBlog } from '../../../src/contracts/publishing/blog.ts'
import type { MemberVisit } from '../Visit.ts'
import { assertReader } from './assertReader.ts'
import { followState, openAuthor } from './blogProfile.ts'
import { findPublicBlog } from './readBlog.ts'

interface Follow {
  slug: string
  readerId?: string
}

/** The public blogs that somebody follows. */
export async function listFollowedBlogs(visit: MemberVisit): Promise<FollowedBlog[]> {
  const follows = await visit.database
    .selectFrom('blogFollow')
    .select('blogOwnerId')
    .where('ownerId', '=', visit.userId)
    .execute()
  const blogs = await Promise.all(
    follows.map(({ blogOwnerId }) => findPublicBlog(visit.database, { ownerId: blogOwnerId })),
  )
  return Promise.all(
    blogs
      .filter((blog) => blog !== undefined)
      .map(async (blog) => {
        const { image } = await openAuthor(visit, blog)
        return { username: blog.username, title: blog.title, image }
      }),
  )
}

export async function followBlog(visit: MemberVisit, { slug, readerId }: Follow, isFollowing: boolean) {
  assertReader(visit, readerId)
  const { database, userId } = visit
  const blog = await findPublicBlog(database, { username: slug })
  if (!blog || blog.ownerId === userId) {
    throw new TRPCError({ code: 'NOT_FOUND', message: 'There is no such blog to follow.' })
  }
  const follow = { ownerId: userId, blogOwnerId: blog.ownerId }
  if (isFollowing) await database.insertInto('blogFollow').orIgnore().values(follow).execute()
  else
    await database
      .deleteFrom('blogFollow')
      .where('ownerId', '=', follow.ownerId)
      .where('blogOwnerId', '=', follow.blogOwnerId)
      .execute()
  return followState(visit, blog.ownerId)
}
