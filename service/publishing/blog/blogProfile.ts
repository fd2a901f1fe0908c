import type { BlogProfile, BlogRecord } from '../../../src/contracts/blog.ts'
import type { Database } from '../../database/openDatabase.ts'
import { openPicture } from '../openPicture.ts'
import type { MemberVisit, Visit } from '../Visit.ts'
import { blogShare } from './blogShare.ts'
import { type Blog, readBlog } from './readBlog.ts'

/** Who writes a blog, without what it hides. */
export async function shownAuthor(visit: Visit, { author, ownerId, username, ...blog }: Blog) {
  return {
    name: blog.showName ? author.name : '',
    image: blog.showAvatar
      ? await openPicture(visit, { id: ownerId, image: author.image }, blogShare(username))
      : '',
  }
}

const countFollows = async (database: Database, column: 'ownerId' | 'blogOwnerId', id: string) => {
  const { count } = await database
    .selectFrom('blogFollow')
    .select((eb) => eb.fn.countAll<number>().as('count'))
    .where(column, '=', id)
    .executeTakeFirstOrThrow()
  return count
}

export async function followState({ database, userId }: Visit, ownerId: string) {
  const follow =
    userId &&
    (await database
      .selectFrom('blogFollow')
      .select('ownerId')
      .where('ownerId', '=', userId)
      .where('blogOwnerId', '=', ownerId)
      .executeTakeFirst())
  return { isFollowing: Boolean(follow), followerCount: await countFollows(database, 'blogOwnerId', ownerId) }
}

/** A blog as this reader sees it. Owners get what it hides too, because they can show it again. */
export async function blogProfile(visit: Visit, blog: Blog): Promise<BlogProfile> {
  const { ownerId, author, enabled, customDomain, isDomainVerified, ...shown } = blog
  const isOwner = ownerId === visit.userId
  return {
    ...shown,
    author: isOwner ? author : await shownAuthor(visit, blog),
    ...(await followState(visit, ownerId)),
    followingCount: await countFollows(visit.database, 'ownerId', ownerId),
    isOwner,
  }
}

export async function blogRecord(visit: MemberVisit): Promise<BlogRecord> {
  const blog = await readBlog(visit.database, visit.userId)
  const { enabled, customDomain } = blog
  return { ...(await blogProfile(visit, blog)), enabled, customDomain }
}
