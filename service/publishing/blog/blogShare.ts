import type { Database } from '../../database/openDatabase.ts'
import { filePath } from '../../files/filePath.ts'

/** Prefix of a blog's id in signed file URLs. Share tokens never contain it. */
const sign = '@'

export const blogShare = (ownerId: string) => sign + ownerId

export const isBlogShare = (share: string) => share.startsWith(sign)

/** A blog itself has one file, its owner's avatar of today. */
export async function isBlogPictureShown(
  database: Database,
  storedAs: string,
  share: string,
): Promise<boolean> {
  const blog = await database
    .selectFrom('blog')
    .innerJoin('user', 'user.id', 'blog.ownerId')
    .select('ownerId')
    .where('ownerId', '=', share.slice(sign.length))
    .where('image', '=', filePath({ storedAs }))
    .where('enabled', '=', 1)
    .where('showAvatar', '=', 1)
    .executeTakeFirst()
  return blog !== undefined
}
