import type { Database } from '../../database/openDatabase.ts'

/** Names a whole blog where files are opened for the readers of a share. No link's token holds this sign. */
const sign = '@'

export const blogShare = (ownerId: string) => sign + ownerId

export const isBlogShare = (share: string) => share.startsWith(sign)

/** The only file of a blog itself is its owner's picture. */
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
