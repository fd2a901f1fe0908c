import { sql } from 'kysely'
import { withoutHiddenText } from '../../src/contracts/notes/hiddenText.ts'
import { matchesOutsideCode } from '../../src/contracts/notes/matchesOutsideCode.ts'
import type { Note } from '../../src/contracts/notes/note.ts'
import { withoutRemarks } from '../../src/contracts/notes/withoutRemarks.ts'
import type { PublicShareReply, SharedNote } from '../../src/contracts/publishing/publicShare.ts'
import { startOfText } from '../../src/contracts/startOfText.ts'
import { frontMatter } from '../../src/contracts/transfer/frontMatter.ts'
import { isOwn, listed } from '../database/listed.ts'
import type { Database } from '../database/openDatabase.ts'
import { filePath, storedNameOf } from '../files/filePath.ts'
import { ownCopy } from '../http/ownCopy.ts'
import { isLinkOffered } from '../notes/noteParts.ts'
import { readNote } from '../notes/readNotes.ts'
import { isBlogPictureShown, isBlogShare } from './blog/blogShare.ts'
import type { FileTicket } from './fileTickets.ts'
import { opensFiles } from './linkLimits.ts'
import { openPicture } from './openPicture.ts'
import { refusalOf } from './sharePassword.ts'
import type { Visit } from './Visit.ts'

/** Matches file URLs in a text, with or without an origin. */
const fileAddress = /(?:https?:\/\/[^\s()<>"'/]+)?(\/api\/file\/[\w-]+(?:\.\w+)?)(?:\?[^\s()<>"'\]]*)?/g

/** Matches those that stand in the text itself, and not as the target of a link or in a tag. */
const shownAddress = new RegExp(`(?<!\\]\\(<?|\\]:\\s<?|["'=])(?=<?https?:)<?${fileAddress.source}>?`, 'g')

/** What Markdown would take for its own signs in the words of a link. */
const markdownSigns = /[[\]\\`*_~<$]/g

/** Notes in the trash are not shared. */
const isInForce = sql<boolean>`NOT note.trashed AND ${isLinkOffered}`

/** Returns a shared note, for visitors with at most this many characters. */
export async function readSharedNote(
  visit: Visit,
  token: string,
  password = '',
  longestText = Number.POSITIVE_INFINITY,
): Promise<PublicShareReply> {
  const { database, userId } = visit
  const { tickets } = visit.sharing
  const share = await database
    .selectFrom('noteShare')
    .innerJoin('note', 'note.id', 'noteShare.noteId')
    .innerJoin('user', 'user.id', 'note.ownerId')
    .where('token', '=', token)
    .where(isInForce)
    .select(['token', 'noteId', 'ownerId', 'expiresAt', 'theme', 'showAuthor', 'user.name', 'user.image'])
    .select((eb) => eb.fn<string | null>('unseal', ['sealedPassword']).as('password'))
    .select('sealedPassword')
    .executeTakeFirst()
  if (!share) return { data: null }
  const { noteId, ownerId, theme, name, image } = share
  const isOwner = ownerId === userId
  const refusal = isOwner ? undefined : refusalOf(visit, share, password)
  if (refusal) return refusal

  const note = await readNote(database, ownerId, noteId)
  const hasPassword = share.sealedPassword !== null
  const open = (path: string) => tickets.pathWithTicket(path, token, share.password)
  const showAuthor = share.showAuthor === 1
  const content = beginningOf(note.content, longestText, token)
  const attachments = withoutHiddenFiles(note)
  return {
    hasPassword,
    theme,
    showAuthor,
    author: showAuthor
      ? { name, image: await openPicture(visit, { id: ownerId, image }, token, share.password) }
      : null,
    canManage: isOwner,
    // Owners edit this text, so it must not contain signed URLs.
    data: isOwner ? note : await noteForVisitors(database, ownerId, { ...note, content, attachments }, open),
  }
}

/** What is in a remark stays hidden: below the text, readers would see it again. */
function withoutHiddenFiles({ content, attachments }: Note) {
  const shown = attachments.length > 0 ? withoutHiddenText(content) : ''
  return attachments.filter(({ path }) => shown.includes(path) || !content.includes(path))
}

/** Removes comments from the text, and files in the trash. */
async function noteForVisitors(
  database: Database,
  ownerId: string,
  { title, content: written, attachments, type, createdAt, updatedAt }: Note,
  open: (path: string) => string,
): Promise<SharedNote> {
  const content = withoutRemarks(written)
  const inText = [...content.matchAll(fileAddress)].map(([, path = '']) => path)
  const named = [...inText, ...attachments.map(({ path }) => path)].flatMap(
    (path) => storedNameOf(path) ?? [],
  )
  const files = await database
    .selectFrom(listed(named))
    .innerJoin('file', 'file.storedAs', 'listed.value')
    .select(['storedAs', 'name'])
    .where(isOwn(ownerId))
    .where('trashed', '=', 0)
    .execute()
  const shown = new Map(files.map((file) => [filePath(file), file.name]))
  const links = new Set(matchesOutsideCode(content, shownAddress).map(({ index }) => index))
  return {
    title,
    content: content
      // Without its origin, it would be no link any more, but a long line of signs.
      .replace(shownAddress, (address, path: string, at: number) => {
        const name = shown.get(path)?.replace(markdownSigns, '\\$&')
        if (!name || !links.has(at)) return address
        const isInLink = content[at - 1] === '[' && content.startsWith('](', at + address.length)
        return isInLink ? name : `[${name}](${path})`
      })
      .replace(fileAddress, (address, path: string) =>
        // A copied URL can contain its owner's token.
        shown.has(path) ? open(path) : address.replace(/\btoken=[^&]*&?/, ''),
      ),
    attachments: attachments
      .filter(({ path }) => shown.has(path))
      .map(({ id, name, path, mime, size }) => ({ id, name, mime, size, path: open(path) })),
    type,
    createdAt,
    updatedAt,
  }
}

/** Ends with a link to the rest. Without a comment that is cut off: its half would be shown as text. */
function beginningOf(markdown: string, longest: number, token: string): string {
  const text = markdown.length > longest ? markdown.replace(frontMatter, '') : markdown
  if (text.length <= longest) return text
  const beginning = ownCopy(startOfText(text, longest))
  const comment = beginning.indexOf('<!--', beginning.lastIndexOf('-->') + 1)
  return `${comment < 0 ? beginning : beginning.slice(0, comment)}\n\n[…](/share/${token})`
}

/** Whether a note's share still grants access to a file, which may have been removed from the note. */
export async function isOpenByNote(
  database: Database,
  storedAs: string,
  ticket: FileTicket,
): Promise<boolean> {
  const { token } = ticket
  if (isBlogShare(token)) return isBlogPictureShown(database, storedAs, token)
  const path = filePath({ storedAs })
  const share = await database
    .selectFrom('noteShare')
    .innerJoin('note', 'note.id', 'noteShare.noteId')
    .select(['expiresAt', 'sealedPassword'])
    .select((eb) => eb.fn<string | null>('unseal', ['sealedPassword']).as('password'))
    .where('token', '=', token)
    .where(isInForce)
    .where((eb) =>
      eb.or([
        sql<boolean>`iif(
          instr(content, ${path}),
          instr(withoutHiddenText(content), ${path}),
          EXISTS (SELECT 1 FROM file WHERE noteId = note.id AND storedAs = ${storedAs})
        )`,
        isFaceShown(path),
      ]),
    )
    .executeTakeFirst()
  return share !== undefined && opensFiles(share, ticket)
}

/** Whether the file is the visible avatar of the author or of a commenter. */
const isFaceShown = (path: string) => sql<boolean>`EXISTS (
  SELECT 1 FROM user WHERE image = ${path}
  AND (
    (user.id = note.ownerId AND showAuthor)
    OR user.id IN (SELECT ownerId FROM blogComment WHERE noteId = note.id)
  )
  AND NOT (user.id = note.ownerId AND EXISTS (
    SELECT 1 FROM blogPost JOIN blog USING (ownerId) WHERE noteId = note.id AND enabled AND NOT showAvatar
  ))
)`
