import { randomBytes } from 'node:crypto'
import { sql } from 'kysely'
import type { Database } from '../database/openDatabase.ts'

/** A dot would make an address look like that of a file. */
const newToken = () => randomBytes(16).toString('base64url')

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
    .values({ noteId, token: newToken(), theme: 'paper', showAuthor: 1, ...chosen })
    .onConflict((conflict) => conflict.column('noteId').doUpdateSet(chosen))
    .execute()
}
