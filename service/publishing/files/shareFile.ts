import { TRPCError } from '@trpc/server'
import type { z } from 'zod'
import type { resourceShareInputs } from '../../../src/contracts/files/resourceInputs.ts'
import type { FileLink } from '../../../src/contracts/publishing/publicShare.ts'
import type { Database } from '../../database/openDatabase.ts'
import { linkLimits } from '../linkLimits.ts'
import { rejectTrashed } from '../rejectTrashed.ts'
import { newShareToken } from '../shareToken.ts'

/** Returns a file's current link, or null. */
export async function readFileLink(
  database: Database,
  ownerId: string,
  fileId: string,
): Promise<FileLink | null> {
  const link = await database
    .selectFrom('fileShare')
    .innerJoin('file', 'file.id', 'fileShare.fileId')
    .select(['token', 'expiresAt', 'sealedPassword'])
    .select((eb) => eb.fn<string | null>('unseal', ['sealedPassword']).as('password'))
    .where('file.ownerId', '=', ownerId)
    .where('fileId', '=', fileId)
    .executeTakeFirst()
  if (!link) return null
  const { token, expiresAt, sealedPassword, password } = link
  return {
    shareEncryptedUrl: token,
    shareExpiryDate: expiresAt === null ? null : new Date(expiresAt),
    sharePassword: password ?? (sealedPassword === null ? null : ''),
  }
}

/** Creates a file's link, or updates its password and expiry date. A revoked link is never reused. */
export function shareFile(
  database: Database,
  ownerId: string,
  { id, isCancel, ...limits }: z.output<typeof resourceShareInputs.share>,
): Promise<{ shareEncryptedUrl: string | null }> {
  return database.transaction().execute(async (transaction) => {
    const file = await transaction
      .selectFrom('file')
      .select('trashed')
      .where('ownerId', '=', ownerId)
      .where('id', '=', id)
      .executeTakeFirst()
    if (!file) throw new TRPCError({ code: 'NOT_FOUND', message: 'This file does not exist.' })
    if (isCancel) {
      await transaction.deleteFrom('fileShare').where('fileId', '=', id).execute()
      return { shareEncryptedUrl: null }
    }
    rejectTrashed('file', file)
    const chosen = linkLimits(limits)
    const { token } = await transaction
      .insertInto('fileShare')
      .values({ fileId: id, token: newShareToken(), ...chosen })
      .onConflict((conflict) => conflict.column('fileId').doUpdateSet(chosen))
      .returning('token')
      .executeTakeFirstOrThrow()
    return { shareEncryptedUrl: token }
  })
}
