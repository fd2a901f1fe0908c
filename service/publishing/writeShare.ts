import type { Database } from '../database/openDatabase.ts'
import { linkLimits } from './linkLimits.ts'
import { newShareToken } from './shareToken.ts'

interface Share {
  expireAt?: Date | null
  password?: string
  theme?: string
  showAuthor?: boolean
  /** For a new link. One that people have made themselves stays theirs. */
  isPostLink?: boolean
}

/** A missing expiry date or password is removed; missing display settings stay. */
export async function writeShare(
  database: Database,
  noteId: string,
  { theme, showAuthor, isPostLink = false, ...limits }: Share,
) {
  const chosen = {
    ...linkLimits(limits),
    ...(theme && { theme }),
    ...(showAuthor !== undefined && { showAuthor: showAuthor ? (1 as const) : (0 as const) }),
    ...(!isPostLink && { isPostLink: 0 as const }),
  }
  await database
    .insertInto('noteShare')
    .values({ noteId, token: newShareToken(), theme: 'paper', showAuthor: 1, isPostLink: 1, ...chosen })
    .onConflict((conflict) => conflict.column('noteId').doUpdateSet(chosen))
    .execute()
}
