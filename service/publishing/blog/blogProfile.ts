import type { BlogProfile, BlogRecord } from '../../../src/contracts/publishing/blog.ts'
import type { Database } from '../../database/openDatabase.ts'
import { openPicture } from '../openPicture.ts'
import type { MemberVisit, Visit } from '../Visit.ts'
import { blogShare } from './blogShare.ts'
import { type Blog, readBlog } from './readBlog.ts'
import { shownAuthor } from './shownAuthor.ts'

/** Returns the public author, with a signed avatar URL. */
export async function openAuthor(visit: Visit, blog: Blog) {
  const { ownerId, author } = blog
  const image = await openPicture(visit, { id: ownerId, image: author.image }, blogShare(ownerId))
  return shownAuthor({ name: author.name, image }, blog)
}

const countFollows = async (database: Database, column: 'ownerId' | 'blogOwnerId', id: string) => {
  const { count } = await database
    .selectFrom('blogFollow')
    .innerJoin('blog', 'blog.ownerId', 'blogOwnerId')
    .select((eb) => eb.fn.countAll<number>().as('count'))
    .where(`blogFollow.${column}`, '=', id)
    // Blogs that were switched off are on no list of those that somebody follows.
    .where((eb) => eb.or([eb('enabled', '=', 1), eb('blogOwnerId', '=', id)]))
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

/** Returns a blog's profile. Includes hidden fields for its owner. */
export async function blogProfile(visit: Visit, blog: Blog): Promise<BlogProfile> {
  const { ownerId, author, enabled, customDomain, isDomainVerified, ...shown } = blog
  const isOwner = ownerId === visit.userId
  return {
    ...shown,
    author: isOwner ? author : await openAuthor(visit, blog),
    ...(await followState(visit, ownerId)),
    followingCount: await countFollows(visit.database, 'ownerId', ownerId),
    isOwner,
    // Not undefined, which the preloading script of the page reads as null: `follow` would refuse it.
    ...(visit.userId && { readerId: visit.userId }),
  }
}

export async function blogRecord(visit: MemberVisit): Promise<BlogRecord> {
  const blog = await readBlog(visit.database, visit.userId)
  const { enabled, customDomain } = blog
  const former = await visit.database
    .selectFrom('formerUsername')
    .select(['username', 'isForwarded'])
    .where('ownerId', '=', visit.userId)
    // One that was taken back.
    .where('username', '!=', blog.username)
    .orderBy('leftAt', 'desc')
    .execute()
  return {
    ...(await blogProfile(visit, blog)),
    enabled,
    customDomain,
    formerNames: former.map(({ username }) => username),
    closedNames: former.flatMap(({ username, isForwarded }) => (isForwarded ? [] : username)),
  }
}
