import { TRPCError } from '@trpc/server'
import type { z } from 'zod'
import type { Note } from '../../../src/contracts/notes/note.ts'
import type { noteInputs } from '../../../src/contracts/notes/noteInputs.ts'
import { now } from '../../database/clock.ts'
import type { Database } from '../../database/openDatabase.ts'
import { noSuchNote, readNote, requireNote } from '../../notes/readNotes.ts'
import { rejectTrashed } from '../rejectTrashed.ts'
import { writeShare } from '../writeShare.ts'
import { readBlog } from './readBlog.ts'

interface Publication {
  published: boolean
  /** Confirms that the password and expiry date will be removed. */
  confirmPublic?: boolean
}

/** The client checks for these codes. */
type Refusal = 'blog_profile_not_public' | 'profile_publication_confirmation_required'

const refuse = (message: Refusal) => new TRPCError({ code: 'PRECONDITION_FAILED', message })

/**
 * Publishes a note on its owner's blog, or unpublishes it. Published again, it has the same address, unless it was in the trash
 * meanwhile.
 */
export async function publishNote(
  database: Database,
  ownerId: string,
  noteId: string,
  { published, confirmPublic }: Publication,
) {
  if (!published) {
    await database.deleteFrom('blogPost').where('noteId', '=', noteId).execute()
    return
  }
  const { enabled } = await readBlog(database, ownerId)
  if (!enabled) throw refuse('blog_profile_not_public')
  const note = await readNote(database, ownerId, noteId)
  rejectTrashed('note', note)
  if ((note.shareHasPassword || note.shareExpiryDate) && !confirmPublic) {
    throw refuse('profile_publication_confirmation_required')
  }
  await writeShare(database, noteId, { isPostLink: true })
  await database.insertInto('blogPost').orIgnore().values({ noteId, ownerId, publishedAt: now() }).execute()
}

export function setProfilePublication(
  database: Database,
  ownerId: string,
  { id, token, ...publication }: z.output<typeof noteInputs.setProfilePublication>,
): Promise<Note> {
  return database.transaction().execute(async (transaction) => {
    const noteId = id || (await noteOfLink(transaction, token ?? ''))
    await requireNote(transaction, ownerId, noteId)
    await publishNote(transaction, ownerId, noteId, publication)
    return readNote(transaction, ownerId, noteId)
  })
}

/** Returns the note of a share link. */
export async function noteOfLink(database: Database, token: string): Promise<string> {
  const share = await database
    .selectFrom('noteShare')
    .select('noteId')
    .where('token', '=', token)
    .executeTakeFirst()
  if (!share) throw noSuchNote()
  return share.noteId
}
