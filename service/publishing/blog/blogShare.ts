import type { Database } from '../../database/openDatabase.ts'

/** Prefix of a blog's id in signed file URLs. Share tokens never contain it. */
const sign = '@'

export const blogShare = (ownerId: string) => sign + ownerId

export const isBlogShare = (share: string) => share.startsWith(sign)

/** A blog itself has one file, its owner's avatar. */
export async function isBlogPictureShown(database: Database, share: string): Promise<boolean> {
  const blog = await database
    .selectFrom('blog')
    .select('ownerId')
    .where('ownerId', '=', share.slice(sign.length))
    .where('enabled', '=', 1)
    .where('showAvatar', '=', 1)
    .executeTakeFirst()
  return blog !== undefined
}
