import { TRPCError } from '@trpc/server'
import type { Database } from '../database/openDatabase.ts'

interface Profile {
  name: string
  username: string
}

export const readProfile = (database: Database, userId: string) =>
  database.selectFrom('user').select(['name', 'username']).where('id', '=', userId).executeTakeFirstOrThrow()

/** The user's own ID counts as free. */
export async function isUsernameFree(database: Database, userId: string, username: string): Promise<boolean> {
  const owner = await database
    .selectFrom('user')
    .select('id')
    .where('username', '=', username)
    .where('id', '!=', userId)
    .executeTakeFirst()
  return !owner
}

export async function updateProfile(
  database: Database,
  userId: string,
  { name, username }: Profile,
): Promise<Profile> {
  await database.transaction().execute(async (transaction) => {
    if (!(await isUsernameFree(transaction, userId, username))) {
      // The client checks for this text.
      throw new TRPCError({ code: 'CONFLICT', message: 'USERNAME_TAKEN' })
    }
    await transaction
      .updateTable('user')
      .set({ name, username, displayUsername: username })
      .where('id', '=', userId)
      .execute()
  })
  return { name, username }
}
