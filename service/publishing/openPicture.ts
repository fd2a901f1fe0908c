import { filePath, storedNameOf } from '../files/filePath.ts'
import type { Visit } from './Visit.ts'

/** Whether an address is a path on this site. A picture on another host would tell that host who reads. */
const isOnThisSite = (address: string) => URL.parse(address, 'http://this.site')?.host === 'this.site'

/**
 * Returns the address of somebody's picture for visitors, who get it with `share`. People may name any file as their
 * picture: only one of their own opens.
 */
export async function openPicture(
  { database, sharing }: Visit,
  { id, image }: { id: string; image: string | null },
  share: string,
  isBehindPassword = false,
): Promise<string> {
  const storedAs = storedNameOf(image ?? '')
  if (!storedAs) return image && isOnThisSite(image) ? image : ''
  const own = await database
    .selectFrom('file')
    .select('id')
    .where('storedAs', '=', storedAs)
    .where('ownerId', '=', id)
    .executeTakeFirst()
  return own ? sharing.tickets.pathWithTicket(filePath({ storedAs }), share, isBehindPassword) : ''
}
