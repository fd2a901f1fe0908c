import { TRPCError } from '@trpc/server'
import type { Database } from '../database/openDatabase.ts'
import { filePath } from '../files/filePath.ts'

/** Used in signed file URLs in place of a share's token. */
export const boardShare = 'feature-requests'

/** Rejects files that are not images of this user. */
export async function assertOwnPictures(database: Database, ownerId: string, ids: readonly string[]) {
  if (ids.length === 0) return
  const own = await database
    .selectFrom('file')
    .select('id')
    .where('ownerId', '=', ownerId)
    .where('id', 'in', ids)
    .where('mime', 'like', 'image/%')
    .where('trashed', '=', 0)
    .execute()
  if (own.length < ids.length) {
    throw new TRPCError({ code: 'BAD_REQUEST', message: 'Only your own pictures can be attached.' })
  }
}

/** Whether a file is still attached to a request, or the avatar of a participant. */
export async function isOnBoard(database: Database, storedAs: string): Promise<boolean> {
  const picture = await database
    .selectFrom('featureImage')
    .innerJoin('file', 'file.id', 'featureImage.fileId')
    .innerJoin('featureRequest', 'featureRequest.id', 'featureImage.requestId')
    .where('storedAs', '=', storedAs)
    .where('hidden', '=', 0)
    .select('fileId')
    .executeTakeFirst()
  if (picture) return true
  // Users can set any path as their avatar, so only files of their own are signed.
  const portrait = await database
    .selectFrom('user')
    .innerJoin('file', 'file.ownerId', 'user.id')
    .where('storedAs', '=', storedAs)
    .where('image', '=', filePath({ storedAs }))
    .select('user.id')
    .executeTakeFirst()
  return portrait !== undefined
}
