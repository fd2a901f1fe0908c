import { TRPCError } from '@trpc/server'
import type { Database } from '../database/openDatabase.ts'
import { changeUsername, isUsernameFree } from './usernames.ts'

interface Profile {
  name: string
  username: string
}

export const readProfile = (database: Database, userId: string) =>
  database.selectFrom('user').select(['name', 'username']).where('id', '=', userId).executeTakeFirstOrThrow()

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
    await changeUsername(transaction, userId, username)
    await transaction.updateTable('user').set({ name }).where('id', '=', userId).execute()
  })
  return { name, username }
}
