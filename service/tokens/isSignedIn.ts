import type { Database } from '../database/openDatabase.ts'

/** The sessions that have replaced others, by the id of the former one. */
const successors = new Map<string, string>()

/** For a session that is replaced while its user stays signed in. Otherwise connected computers would stop their agents. */
export const continueSignIn = (from: string, to: string) => void successors.set(from, to)

function currentId(signInId: string): string {
  const successor = successors.get(signInId)
  return successor ? currentId(successor) : signInId
}

/** Whether a sign-in goes on. For what outlives the request that it was given to, such as tickets and tokens. */
export async function isSignedIn(database: Database, userId: string, signInId: string): Promise<boolean> {
  const signIn = await database
    .selectFrom('session')
    .select('expiresAt')
    .where('id', '=', currentId(signInId))
    .where('userId', '=', userId)
    .executeTakeFirst()
  return signIn !== undefined && Date.parse(signIn.expiresAt) > Date.now()
}
