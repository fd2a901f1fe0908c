import { filePath, storedNameOf } from '../files/filePath.ts'
import type { Visit } from './Visit.ts'

/**
 * The address of somebody's picture for visitors, who get it with `share`. People may name any file as their picture: only
 * one of their own opens.
 */
export async function openPicture(
  { database, sharing }: Visit,
  { id, image }: { id: string; image: string | null },
  share: string,
  isBehindPassword = false,
): Promise<string> {
  const storedAs = storedNameOf(image ?? '')
  if (!storedAs) return image ?? ''
  const own = await database
    .selectFrom('file')
    .select('id')
    .where('storedAs', '=', storedAs)
    .where('ownerId', '=', id)
    .executeTakeFirst()
  return own ? sharing.tickets.pathWithTicket(filePath({ storedAs }), share, isBehindPassword) : ''
}
