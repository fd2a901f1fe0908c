import type { Database } from '../database/openDatabase.ts'

const administrator = 'superadmin'

/** Queried on each call, so that a revoked role ends at once. */
export async function isAdministrator(database: Database, userId: string): Promise<boolean> {
  const user = await database.selectFrom('user').select('role').where('id', '=', userId).executeTakeFirst()
  return user?.role === administrator
}

/** Finds the account by its address or user ID. Returns whether there is one. */
export async function setAdministrator(database: Database, name: string, isOn: boolean): Promise<boolean> {
  const changed = await database
    .updateTable('user')
    .set({ role: isOn ? administrator : 'user' })
    .where((where) =>
      where.or([where('email', '=', name.toLowerCase()), where('username', '=', name.toLowerCase())]),
    )
    .executeTakeFirst()
  return changed.numUpdatedRows > 0n
}
