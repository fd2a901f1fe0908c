import type { Database } from '../database/openDatabase.ts'

/** Whether a sign-in goes on. For what outlives the request that it was given to, such as tickets and tokens. */
export async function isSignedIn(database: Database, userId: string, signInId: string): Promise<boolean> {
  const signIn = await database
    .selectFrom('session')
    .select('expiresAt')
    .where('id', '=', signInId)
    .where('userId', '=', userId)
    .executeTakeFirst()
  return signIn !== undefined && Date.parse(signIn.expiresAt) > Date.now()
}
