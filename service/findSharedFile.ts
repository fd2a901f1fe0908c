import { isPictureShared } from './ai/sharedConversations.ts'
import type { Database } from './database/openDatabase.ts'
import { boardShare, isOnBoard } from './feedback/boardFiles.ts'
import { storedNameOf } from './files/filePath.ts'
import { isFileShareAlive } from './publishing/files/readSharedFile.ts'
import type { FileTickets } from './publishing/fileTickets.ts'
import { isOpenByNote } from './publishing/publicNote.ts'

interface Reader {
  database: Database
  tickets: FileTickets
  isSignedIn: () => Promise<boolean>
}

/** Returns the file that a signed URL grants access to. Files in the trash are not shared. */
export async function findSharedFile(
  { database, tickets, isSignedIn }: Reader,
  { pathname, searchParams }: URL,
) {
  const storedAs = storedNameOf(pathname)
  const ticket = storedAs && tickets.read(storedAs, searchParams)
  if (!ticket) return undefined
  const isOpen =
    ticket.token === boardShare
      ? (await isSignedIn()) && (await isOnBoard(database, storedAs))
      : (await isOpenByNote(database, storedAs, ticket)) ||
        (await isFileShareAlive(database, ticket)) ||
        (await isPictureShared(database, ticket.token, storedAs))
  if (!isOpen) return undefined
  const file = database.selectFrom('file').selectAll().where('storedAs', '=', storedAs)
  return file.where('trashed', '=', 0).executeTakeFirst()
}

/** Returns the page of the share that a signed URL belongs to. It also tells why a share has ended. */
export async function findSharePage(database: Database, { searchParams }: URL) {
  const token = searchParams.get('share')
  if (!token) return undefined
  const ofFile = await database
    .selectFrom('fileShare')
    .select('token')
    .where('token', '=', token)
    .executeTakeFirst()
  return `/share/${ofFile ? 'file/' : ''}${encodeURIComponent(token)}`
}
