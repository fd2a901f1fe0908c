import { type ExpressionBuilder, sql } from 'kysely'
import type { Database } from '../database/openDatabase.ts'
import type { Tables } from '../database/tables.ts'

const administrator = 'superadmin'

/** Queried on each call, so that a revoked role ends at once. */
export async function isAdministrator(database: Database, userId: string): Promise<boolean> {
  const user = await database.selectFrom('user').select('role').where('id', '=', userId).executeTakeFirst()
  return user?.role === administrator
}

/** By the mail address or the user ID. */
const isNamed =
  (name: string) =>
  ({ eb, or }: ExpressionBuilder<Tables, 'user'>) =>
    or([eb('email', '=', name.toLowerCase()), eb('username', '=', name.toLowerCase())])

/** Returns whether there is such an account. */
export async function setAdministrator(database: Database, name: string, isOn: boolean): Promise<boolean> {
  const changed = await database
    .updateTable('user')
    .set({ role: isOn ? administrator : 'user' })
    .where(isNamed(name))
    .executeTakeFirst()
  return changed.numUpdatedRows > 0n
}

/** For somebody who has lost their codes. Returns whether there is such an account. */
export async function removeSecondFactor(database: Database, name: string): Promise<boolean> {
  const user = await database.selectFrom('user').select('id').where(isNamed(name)).executeTakeFirst()
  if (!user) return false
  await database.transaction().execute(async (transaction) => {
    await sql`DELETE FROM twoFactor WHERE userId = ${user.id}`.execute(transaction)
    await sql`UPDATE user SET twoFactorEnabled = 0 WHERE id = ${user.id}`.execute(transaction)
  })
  return true
}
