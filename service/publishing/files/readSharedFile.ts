import type { SharedFile, ShareReply } from '../../../src/contracts/publishing/publicShare.ts'
import type { Database } from '../../database/openDatabase.ts'
import { filePath } from '../../files/filePath.ts'
import type { FileTicket } from '../fileTickets.ts'
import { opensFiles } from '../linkLimits.ts'
import { refusalOf } from '../sharePassword.ts'
import type { Visit } from '../Visit.ts'

/** Files in the trash are not shared until they are restored. */
const shares = (database: Database, token: string) =>
  database
    .selectFrom('fileShare')
    .innerJoin('file', 'file.id', 'fileShare.fileId')
    .where('token', '=', token)
    .where('file.trashed', '=', 0)

/** Returns a shared file. */
export async function readSharedFile(
  visit: Visit,
  token: string,
  typed = '',
): Promise<ShareReply<SharedFile>> {
  const share = await shares(visit.database, token)
    .select(['token', 'name', 'size', 'mime', 'storedAs', 'expiresAt', 'sealedPassword'])
    .select((eb) => eb.fn<string | null>('unseal', ['sealedPassword']).as('password'))
    .executeTakeFirst()
  if (!share) return { data: null }
  const refusal = refusalOf(visit, share, typed)
  if (refusal) return refusal
  const { name, size, mime } = share
  const hasPassword = share.sealedPassword !== null
  return {
    hasPassword,
    data: {
      name,
      size,
      mime,
      url: visit.sharing.tickets.pathWithTicket(filePath(share), token, share.password),
    },
  }
}

export async function isFileShareAlive(database: Database, ticket: FileTicket): Promise<boolean> {
  const share = await shares(database, ticket.token)
    .select(['expiresAt', 'sealedPassword'])
    .select((eb) => eb.fn<string | null>('unseal', ['sealedPassword']).as('password'))
    .executeTakeFirst()
  return share !== undefined && opensFiles(share, ticket)
}
