import type { PublicShareReply } from '../../src/contracts/publicShare.ts'
import type { Database } from '../database/openDatabase.ts'
import { readNote } from '../notes/readNotes.ts'
import { isBlogPictureShown, isBlogShare } from './blog/blogShare.ts'
import type { FileTicket } from './fileTickets.ts'
import { opensFiles } from './linkLimits.ts'
import { openPicture } from './openPicture.ts'
import { refusalOf } from './sharePassword.ts'
import type { Visit } from './Visit.ts'

/** Paths of uploaded files in a text, with or without the name of the service. */
const fileAddress = /(?:https?:\/\/[^\s()<>"'/]+)?(\/api\/file\/([\w.-]+))(?:\?[^\s()<>"']*)?/g

/** What the holder of a link may read: nothing of a note in the trash, and no more than the page shows. */
export async function readSharedNote(visit: Visit, token: string, password = ''): Promise<PublicShareReply> {
  const { database, userId } = visit
  const { tickets, attempts } = visit.sharing
  const share = await database
    .selectFrom('noteShare')
    .innerJoin('note', 'note.id', 'noteShare.noteId')
    .innerJoin('user', 'user.id', 'note.ownerId')
    .where('token', '=', token)
    .where('note.trashed', '=', 0)
    .select(['token', 'noteId', 'ownerId', 'expiresAt', 'theme', 'showAuthor', 'user.name', 'user.image'])
    .select((eb) => eb.fn<string | null>('unseal', ['sealedPassword']).as('password'))
    .select('sealedPassword')
    .executeTakeFirst()
  if (!share) return { data: null }
  const isOwner = share.ownerId === userId
  const refusal = isOwner ? undefined : refusalOf(attempts, share, password)
  if (refusal) return refusal
  const hasPassword = share.sealedPassword !== null

  const note = await readNote(database, share.ownerId, share.noteId)
  const names = [...note.content.matchAll(fileAddress)].flatMap(([, , name]) => name ?? [])
  const own = await database
    .selectFrom('file')
    .select('storedAs')
    .where('ownerId', '=', share.ownerId)
    .where('storedAs', 'in', names)
    .execute()
  const owned = new Set(own.map(({ storedAs }) => storedAs))
  // Visitors cannot open files in the trash, and must not read their names either.
  const attached = await database
    .selectFrom('file')
    .select('id')
    .where('noteId', '=', share.noteId)
    .where('trashed', '=', 0)
    .execute()
  const shown = new Set(attached.map(({ id }) => id))
  const open = (path: string) => tickets.pathWithTicket(path, token, hasPassword)
  const visible = {
    title: note.title,
    content: note.content.replace(fileAddress, (address, path: string, name: string) =>
      owned.has(name) ? open(path) : address,
    ),
    attachments: note.attachments
      .filter(({ id }) => shown.has(id))
      .map(({ id, name, path, mime, size }) => ({ id, name, mime, size, path: open(path) })),
    type: note.type,
    createdAt: note.createdAt,
    updatedAt: note.updatedAt,
  }
  const author = async () => ({
    name: share.name,
    image: await openPicture(visit, { id: share.ownerId, image: share.image }, token, hasPassword),
  })
  return {
    hasPassword,
    theme: share.theme,
    showAuthor: share.showAuthor === 1,
    author: share.showAuthor === 1 ? await author() : null,
    canManage: isOwner,
    // The owner may edit it, and must not save addresses for visitors.
    data: isOwner ? note : visible,
  }
}

export async function isShareAlive(database: Database, ticket: FileTicket): Promise<boolean> {
  const { token } = ticket
  if (isBlogShare(token)) return isBlogPictureShown(database, token)
  const share = await database
    .selectFrom('noteShare')
    .innerJoin('note', 'note.id', 'noteShare.noteId')
    .select(['expiresAt', 'sealedPassword'])
    .where('token', '=', token)
    .where('note.trashed', '=', 0)
    .executeTakeFirst()
  return share !== undefined && opensFiles(share, ticket)
}
