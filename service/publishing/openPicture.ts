import { defaultAvatarPath } from '../../src/contracts/accounts/defaultAvatar.ts'
import { filePath, storedNameOf } from '../files/filePath.ts'
import type { Visit } from './Visit.ts'

/** Whether a URL is on this origin. Images on other hosts would reveal visitors to them. Nobody can own `this.invalid`. */
const isOnThisSite = (address: string) => URL.parse(address, 'http://this.invalid')?.host === 'this.invalid'

/**
 * Returns a signed URL for a user's avatar. Users can set any path as their avatar, so only files of their own are
 * signed. Without one, it is the picture that the application shows them.
 */
export async function openPicture(
  { database, sharing }: Visit,
  { id, image }: { id: string; image: string | null },
  share: string,
  password: string | null = null,
): Promise<string> {
  const storedAs = storedNameOf(image ?? '')
  if (!storedAs) return image && isOnThisSite(image) ? image : defaultAvatarPath(id)
  const own = await database
    .selectFrom('file')
    .select('id')
    .where('storedAs', '=', storedAs)
    .where('ownerId', '=', id)
    .executeTakeFirst()
  return own ? sharing.tickets.pathWithTicket(filePath({ storedAs }), share, password) : defaultAvatarPath(id)
}
