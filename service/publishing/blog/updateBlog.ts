import { TRPCError } from '@trpc/server'
import type { z } from 'zod'
import type { blogInputs } from '../../../src/contracts/publishing/blogInputs.ts'
import { changeUsername, isUsernameFree, keepUsername } from '../../accounts/usernames.ts'
import type { MemberVisit } from '../Visit.ts'
import { readBlog } from './readBlog.ts'

/** The client checks for "Unique constraint". */
const taken = (what: string) =>
  new TRPCError({ code: 'CONFLICT', message: `Unique constraint: this ${what} is in use` })

/** Saves all settings of a blog. Its address is also the owner's username. */
export function updateBlog(
  { database, sharing, userId: ownerId }: MemberVisit,
  { username, links, closedNames, ...settings }: z.output<typeof blogInputs.update>,
): Promise<void> {
  const { customDomain, seoTitle = null, seoDescription = null } = settings
  return database.transaction().execute(async (transaction) => {
    if (!(await isUsernameFree(transaction, ownerId, username))) throw taken('username')
    const before = await readBlog(transaction, ownerId)
    const isNewDomain = customDomain !== null && customDomain !== before.customDomain
    // Somebody else's may have changed hands since: its record tells.
    if (isNewDomain && sharing.domains.isOwn(customDomain)) throw taken('domain')
    const row = {
      ...settings,
      seoTitle,
      seoDescription,
      linksJson: JSON.stringify(links),
      isDomainVerified: before.isDomainVerified && before.customDomain === customDomain,
      updatedAt: Date.now(),
    }
    const former = transaction.updateTable('formerUsername').where('ownerId', '=', ownerId)
    // Older clients don't send them.
    if (closedNames)
      await former.set({ isForwarded: true }).where('username', '!=', before.username).execute()
    // A change of the name while the blog is off would take this one for a name that was never public.
    if (before.enabled && !settings.enabled) await keepUsername(transaction, ownerId, before.username, true)
    await changeUsername(transaction, ownerId, username)
    if (closedNames) {
      // People may close a name while they leave it.
      await former.set({ isForwarded: false }).where('username', 'in', closedNames).execute()
    }
    await transaction
      .insertInto('blog')
      .values({ ownerId, ...row })
      .onConflict((conflict) => conflict.column('ownerId').doUpdateSet(row))
      .execute()
  })
}
