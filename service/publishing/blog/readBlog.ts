import { defaultAvatarPath } from '../../../src/contracts/accounts/defaultAvatar.ts'
import type { BlogSettings } from '../../../src/contracts/publishing/blog.ts'
import { startOfText } from '../../../src/contracts/startOfText.ts'
import type { Database } from '../../database/openDatabase.ts'

export interface Blog extends Omit<BlogSettings, 'closedNames'> {
  ownerId: string
  /** Includes a name and avatar that the blog hides. */
  author: { name: string; image: string }
  isDomainVerified: boolean
  updatedAt: Date
}

const longestTitle = 80

/** Returns an account's blog, which is disabled until its first save. */
export async function readBlog(database: Database, ownerId: string): Promise<Blog> {
  const { username, name, image } = await database
    .selectFrom('user')
    .select(['username', 'name', 'image'])
    .where('id', '=', ownerId)
    .executeTakeFirstOrThrow()
  const stored = await database
    .selectFrom('blog')
    .selectAll()
    .where('ownerId', '=', ownerId)
    .executeTakeFirst()
  return {
    ownerId,
    author: { name, image: image || defaultAvatarPath(ownerId) },
    username: username ?? '',
    enabled: stored?.enabled === 1,
    title: stored?.title ?? startOfText(name, longestTitle),
    description: stored?.description ?? '',
    theme: stored?.theme ?? 'paper',
    colorMode: stored?.colorMode ?? 'light',
    showAvatar: stored?.showAvatar !== 0,
    showName: stored?.showName !== 0,
    seoTitle: stored?.seoTitle ?? null,
    seoDescription: stored?.seoDescription ?? null,
    links: JSON.parse(stored?.linksJson ?? '[]'),
    commentsEnabled: stored?.commentsEnabled !== 0,
    hidePoweredBy: stored?.hidePoweredBy === 1,
    customDomain: stored?.customDomain ?? null,
    isDomainVerified: stored?.isDomainVerified === 1,
    updatedAt: new Date(stored?.updatedAt ?? 0),
  }
}

/** Returns a public blog by owner or username, also by a former one. */
export async function findPublicBlog(
  database: Database,
  by: { username: string } | { ownerId: string },
): Promise<Blog | undefined> {
  const former =
    'username' in by &&
    (await database
      .selectFrom('formerUsername')
      .select('ownerId')
      .where('username', '=', by.username)
      .where('isForwarded', '=', 1)
      .executeTakeFirst())
  const owner = await database
    .selectFrom('blog')
    .innerJoin('user', 'user.id', 'blog.ownerId')
    .select('ownerId')
    .where((eb) => eb.and(former || by))
    .where('enabled', '=', 1)
    .executeTakeFirst()
  return owner && readBlog(database, owner.ownerId)
}
