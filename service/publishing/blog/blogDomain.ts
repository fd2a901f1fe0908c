import { resolveCname } from 'node:dns/promises'
import { TRPCError } from '@trpc/server'
import { sql } from 'kysely'
import { isFileRequest } from '../../../edge/isFileRequest.ts'
import type { BlogDomainStatus } from '../../../src/contracts/publishing/blog.ts'
import type { Database } from '../../database/openDatabase.ts'
import type { MemberVisit } from '../Visit.ts'
import { findPublicBlog, readBlog } from './readBlog.ts'

export async function domainStatus({ database, sharing, userId }: MemberVisit): Promise<BlogDomainStatus> {
  const { customDomain, isDomainVerified } = await readBlog(database, userId)
  return { domain: customDomain, verified: isDomainVerified, target: sharing.domains.targetOf(userId) }
}

/** Checks that the domain's CNAME record points to this account. */
export async function verifyDomain(owner: MemberVisit, domain: string): Promise<BlogDomainStatus> {
  const status = await domainStatus(owner)
  const names = status.domain === domain ? await resolveCname(domain).catch(() => []) : []
  if (!names.some((name) => name.toLowerCase() === status.target)) {
    throw new TRPCError({ code: 'BAD_REQUEST', message: `${domain} does not point to ${status.target}.` })
  }
  await owner.database.transaction().execute(async (transaction) => {
    const blogs = transaction.updateTable('blog').where('customDomain', '=', domain)
    // Transfers a domain that has changed hands.
    await blogs.set({ isDomainVerified: false }).execute()
    await blogs.set({ isDomainVerified: true }).where('ownerId', '=', owner.userId).execute()
  })
  return { ...status, verified: true }
}

/** Pages that need no session, and the files of all pages. */
const isPublic = (path: string) => /^\/(?:@|share\b|ai-share\/|blog\/)/.test(path) || isFileRequest(path)

/** Returns where a page is now, if it is asked for by the domain of a blog, or by a former name. */
export async function blogRedirect(database: Database, publicOrigin: string, url: URL, host?: string) {
  const { pathname, search } = url
  const blog = !isPublic(pathname) && (await blogPathOfHost(database, host))
  // All other pages ask people to sign in, who do so only at the service's own address: a session must not reach a later
  // owner of the domain.
  if (blog) return pathname === '/' ? blog : publicOrigin + pathname + search
  const moved = await movedBlogPath(database, pathname)
  return moved && moved + search
}

/** Returns the path of the blog with this domain. */
async function blogPathOfHost(database: Database, host = ''): Promise<string | undefined> {
  const blog = await database
    .selectFrom('blog')
    .innerJoin('user', 'user.id', 'blog.ownerId')
    .select('username')
    .where('customDomain', '=', host.toLowerCase().replace(/:\d+$/, ''))
    // As the index has it. A comparison with 1 would read all blogs, at each visit of the first page.
    .where(sql<boolean>`isDomainVerified`)
    .where('enabled', '=', 1)
    .executeTakeFirst()
  return blog && `/@${blog.username}`
}

/** Returns today's path of a page whose address has a former name of its blog. */
async function movedBlogPath(database: Database, path: string): Promise<string | undefined> {
  const [, name = '', rest = ''] = /^\/@(\w+)(\/.*)?$/.exec(path) ?? []
  const username = name.toLowerCase()
  const blog = username && (await findPublicBlog(database, { username }))
  return blog && blog.username !== username ? `/@${blog.username}${rest}` : undefined
}
