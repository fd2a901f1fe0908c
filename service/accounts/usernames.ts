import type { Database } from '../database/openDatabase.ts'

/** The user's own IDs, today's and former ones, count as free. */
export async function isUsernameFree(database: Database, userId: string, username: string): Promise<boolean> {
  const former = database
    .selectFrom('formerUsername')
    .select('ownerId as id')
    .where('username', '=', username)
  const owners = await database
    .selectFrom('user')
    .select('id')
    .where('username', '=', username)
    .unionAll(former)
    .execute()
  return owners.every(({ id }) => id === userId)
}

/** For each account. Otherwise, one could reserve all names. */
const mostFormer = 20

/** Gives a free ID to the user, in a transaction. The one before stays theirs if it was the address of a blog. */
export async function changeUsername(transaction: Database, userId: string, username: string) {
  const before = await transaction
    .selectFrom('user')
    .innerJoin('blog', 'blog.ownerId', 'user.id')
    .select(['username', 'enabled'])
    .where('user.id', '=', userId)
    .executeTakeFirst()
  await transaction
    .updateTable('user')
    .set({ username, displayUsername: username })
    .where('id', '=', userId)
    .execute()
  if (!before?.username || before.username === username) return
  // No link has a name that was never public. It may be the real one of somebody who writes under another.
  await keepUsername(transaction, userId, before.username, before.enabled === 1)
}

/** Keeps an ID for its user, even if they take another one. If `isForwarded`, it leads to their blog then. */
export async function keepUsername(
  transaction: Database,
  userId: string,
  username: string,
  isForwarded: boolean,
) {
  const row = { username, ownerId: userId, isForwarded, leftAt: Date.now() }
  await transaction
    .insertInto('formerUsername')
    .values(row)
    // A name that was taken back and left again keeps its place, but opens if it was public meanwhile.
    .onConflict((known) =>
      known.column('username').doUpdateSet(row).where('formerUsername.isForwarded', '=', 0),
    )
    .execute()
  const oldest = transaction
    .selectFrom('formerUsername')
    .select('username')
    .where('ownerId', '=', userId)
    .orderBy('leftAt', 'desc')
    .limit(-1)
    .offset(mostFormer)
  await transaction.deleteFrom('formerUsername').where('username', 'in', oldest).execute()
}
