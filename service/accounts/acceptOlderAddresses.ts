import { readSealed, writeSealed } from '../administration/workspaceSettings.ts'
import type { Database } from '../database/openDatabase.ts'
import type { Settings } from '../settings.ts'

const storedUnder = 'isOpenUnverified'

/** Once addresses must be verified, all who have signed up before would be locked out. */
export async function acceptOlderAddresses(database: Database, { verifyEmail }: Settings) {
  const { [storedUnder]: wasOpen } = await readSealed(database, [storedUnder])
  if (wasOpen === !verifyEmail) return
  if (wasOpen) await database.updateTable('user').set({ emailVerified: true }).execute()
  await writeSealed(database, storedUnder, !verifyEmail)
}
