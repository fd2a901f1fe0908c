import { TRPCError } from '@trpc/server'
import { sql } from 'kysely'
import { inPieces } from '../database/inPieces.ts'
import type { Database } from '../database/openDatabase.ts'
import type { FileStore } from '../files/FileStore.ts'

/** Their rows are deleted one by one: there can be thousands, with others that go by cascade. Notes bring tags. */
const largeTables = ['note', 'tag', 'conversation', 'appInstallation'] as const

/** Their rows go by cascade with those above, and can be as many. */
const cascades = ['noteTag', 'importedNote', 'agentTurn']

/** Deletes from all other tables with an owner, so that none can be forgotten. */
async function emptyOtherTables(database: Database, ownerId: string) {
  const { rows } = await sql<{ name: string }>`
    SELECT tables.name FROM pragma_table_list AS tables, pragma_table_info(tables.name) AS columns
    WHERE columns.name = 'ownerId'
      AND tables.name NOT IN (${sql.join(['deletedAccount', ...largeTables, ...cascades])})
  `.execute(database)
  for (const { name } of rows) {
    await sql`DELETE FROM ${sql.table(name)} WHERE ownerId = ${ownerId}`.execute(database)
  }
}

/** Milliseconds. An upload that began before its account was deleted may take as long, and would be kept for ever. */
const longestRequest = 86_400_000

/** The auth library's own tables, by the column that names the user. */
const authTables = ['session', 'account', 'twoFactor'] as const

export const accountEmail = async (database: Database, userId: string): Promise<string> => {
  const { email } = await database
    .selectFrom('user')
    .select('email')
    .where('id', '=', userId)
    .executeTakeFirstOrThrow(
      () => new TRPCError({ code: 'NOT_FOUND', message: 'This account does not exist.' }),
    )
  return email
}

interface Owner {
  database: Database
  files: FileStore
  userId: string
}

export async function deleteOwnAccount(owner: Owner, confirmationEmail: string) {
  const email = await accountEmail(owner.database, owner.userId)
  if (confirmationEmail.trim().toLowerCase() !== email.toLowerCase()) {
    // The client checks for this text.
    throw new TRPCError({ code: 'BAD_REQUEST', message: 'EMAIL_CONFIRMATION_MISMATCH' })
  }
  await deleteAccount(owner)
}

/** Deletes an account. Its notes, conversations, Apps and files go in the background: thousands take many seconds. */
export async function deleteAccount({ database, files, userId }: Owner) {
  const email = await accountEmail(database, userId)
  const stored = await database.transaction().execute(async (transaction) => {
    const mark = { ownerId: userId, deletedAt: Date.now() }
    await transaction.insertInto('deletedAccount').orIgnore().values(mark).execute()
    const own = await transaction
      .selectFrom('file')
      .select('storedAs')
      .where('ownerId', '=', userId)
      .execute()
    await emptyOtherTables(transaction, userId)
    await transaction.deleteFrom('outbox').where('recipient', '=', email).execute()
    for (const table of authTables) {
      await sql`DELETE FROM ${sql.table(table)} WHERE userId = ${userId}`.execute(transaction)
    }
    await sql`
      DELETE FROM verification
      WHERE instr(value, ${userId}) OR instr(identifier, ${userId}) OR instr(value, ${email}) OR instr(identifier, ${email})
    `.execute(transaction)
    await transaction.deleteFrom('user').where('id', '=', userId).execute()
    return own
  })
  finishDeletions(database, files).catch(console.error)
  files.removeAll(stored)
}

/** Deletes what is left of deleted accounts, and what has arrived since. Call it at each start, and then every hour. */
export async function finishDeletions(database: Database, files: FileStore) {
  const accounts = await database.selectFrom('deletedAccount').selectAll().execute()
  for (const { ownerId, deletedAt } of accounts) {
    const late = await database
      .deleteFrom('file')
      .where('ownerId', '=', ownerId)
      .returning('storedAs')
      .execute()
    await files.removeAll(late)
    for (const table of largeTables) {
      await inPieces(database, async (transaction) => {
        const first = transaction.selectFrom(table).select('id').where('ownerId', '=', ownerId).limit(1)
        const { numDeletedRows } = await transaction
          .deleteFrom(table)
          .where('id', '=', first)
          .executeTakeFirstOrThrow()
        return numDeletedRows > 0n
      })
    }
    await emptyOtherTables(database, ownerId)
    if (Date.now() - deletedAt > longestRequest) {
      await database.deleteFrom('deletedAccount').where('ownerId', '=', ownerId).execute()
    }
  }
}
