import { TRPCError } from '@trpc/server'
import { sql } from 'kysely'
import { deleteNotes } from '../database/deleteNotes.ts'
import type { Database } from '../database/openDatabase.ts'
import type { FileStore } from '../files/FileStore.ts'

/** Rows that belong to a note, a feature request or an App are deleted by cascade. */
const ownedTables = [
  'note',
  'noteTag',
  'tag',
  'file',
  'resourceFolder',
  'config',
  'contributionLayout',
  'appInstallation',
  'appComment',
  'appExport',
  'agentToken',
  'blog',
  'formerUsername',
  'blogFollow',
  'blogComment',
  'importJob',
  'bugReport',
  'featureRequest',
  'featureVote',
  'featureComment',
  'secretShare',
  'siteFollow',
  'aiConnection',
  'aiBinding',
  'aiTool',
  'aiUsage',
  'searchProvider',
  'searchSetting',
  'embeddingFailure',
  'hiddenAiTool',
  'agentTurn',
  'desktopDevice',
  'conversation',
  'conversationGroup',
  'companionAward',
  'companionAdoption',
  'companionPreference',
  'onboarding',
] as const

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

/** Deletes an account with all its data. If the service ends meanwhile, the account is still there, and can be deleted again. */
export async function deleteAccount({ database, files, userId }: Owner) {
  const email = await accountEmail(database, userId)
  await deleteNotes(database, userId, 'all')
  const stored = await database.transaction().execute(async (transaction) => {
    const own = await transaction
      .selectFrom('file')
      .select('storedAs')
      .where('ownerId', '=', userId)
      .execute()
    for (const table of ownedTables) {
      await transaction.deleteFrom(table).where('ownerId', '=', userId).execute()
    }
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
  // All at once would fill the memory, and hold up everybody.
  for (let from = 0; from < stored.length; from += 20) {
    await Promise.all(stored.slice(from, from + 20).map(({ storedAs }) => files.remove(storedAs)))
  }
}
