import { sql } from 'kysely'
import type { Database } from '../database/openDatabase.ts'

/**
 * Called for a new password: somebody else may have the letters, whose links would set another one for an hour, or may have
 * entered the old password already, and only lack the code.
 */
export async function endPendingAccess(database: Database, userId: string) {
  const waiting = sql`DELETE FROM verification
    WHERE value = ${userId} AND (identifier LIKE 'reset-password:%' OR identifier LIKE '2fa-%')`
  await waiting.execute(database)
  // An administrator who passes these letters on would choose a dead link.
  const letters = sql`DELETE FROM outbox
    WHERE recipient = (SELECT email FROM user WHERE id = ${userId}) AND text LIKE '%/reset-password/%'`
  await letters.execute(database)
}
