import { sql } from 'kysely'
import type { Database } from '../database/openDatabase.ts'
import { newShareToken } from './shareToken.ts'

interface Share {
  expireAt?: Date | null
  password?: string
  theme?: string
  showAuthor?: boolean
}

/** Without an end and a password, the link has none. An absent look stays as it is. */
export async function writeShare(
  database: Database,
  noteId: string,
  { expireAt, password, theme, showAuthor }: Share,
) {
  const chosen = {
    expiresAt: expireAt ? expireAt.getTime() : null,
    sealedPassword: password ? sql<string>`seal(${password})` : null,
    ...(theme && { theme }),
    ...(showAuthor !== undefined && { showAuthor: showAuthor ? (1 as const) : (0 as const) }),
  }
  await database
    .insertInto('noteShare')
    .values({ noteId, token: newShareToken(), theme: 'paper', showAuthor: 1, ...chosen })
    .onConflict((conflict) => conflict.column('noteId').doUpdateSet(chosen))
    .execute()
}
