import { TRPCError } from '@trpc/server'
import type { z } from 'zod'
import type { blogInputs } from '../../../src/contracts/publishing/blogInputs.ts'
import { isUsernameFree } from '../../accounts/profile.ts'
import type { Database } from '../../database/openDatabase.ts'
import { readBlog } from './readBlog.ts'

/** The client recognises the first two words. */
const taken = (what: string) =>
  new TRPCError({ code: 'CONFLICT', message: `Unique constraint: this ${what} is in use` })

/** Saves a blog's settings as a whole. The address of the blog is also what its owner signs in with. */
export function updateBlog(
  database: Database,
  ownerId: string,
  { username, links, ...settings }: z.output<typeof blogInputs.update>,
): Promise<void> {
  const { customDomain, seoTitle = null, seoDescription = null } = settings
  return database.transaction().execute(async (transaction) => {
    if (!(await isUsernameFree(transaction, ownerId, username))) throw taken('username')
    const sameDomain = await transaction
      .selectFrom('blog')
      .select('ownerId')
      .where('customDomain', '=', customDomain)
      .where('ownerId', '!=', ownerId)
      .executeTakeFirst()
    if (sameDomain) throw taken('domain')
    const before = await readBlog(transaction, ownerId)
    const row = {
      ...settings,
      seoTitle,
      seoDescription,
      linksJson: JSON.stringify(links),
      isDomainVerified: before.isDomainVerified && before.customDomain === customDomain,
      updatedAt: Date.now(),
    }
    await transaction
      .updateTable('user')
      .set({ username, displayUsername: username })
      .where('id', '=', ownerId)
      .execute()
    await transaction
      .insertInto('blog')
      .values({ ownerId, ...row })
      .onConflict((conflict) => conflict.column('ownerId').doUpdateSet(row))
      .execute()
  })
}
