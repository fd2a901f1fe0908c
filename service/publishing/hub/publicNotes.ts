import type { z } from 'zod'
import { type LegacyNote, toLegacyNote } from '../../../src/contracts/notes/legacyNote.ts'
import type { hubInputs } from '../../../src/contracts/publishing/hubInputs.ts'
import { isFoundByVisitors } from '../../notes/searchNotes.ts'
import { publicPosts } from '../blog/publicPosts.ts'
import { readDirectShare } from '../blog/readPost.ts'
import type { Visit } from '../Visit.ts'

/** The posts of all public blogs, newest first. */
export async function listPublicNotes(
  visit: Visit,
  { page, size, searchText }: z.output<typeof hubInputs.notes>,
): Promise<LegacyNote[]> {
  let posts = publicPosts(visit.database)
  if (searchText) posts = posts.where(isFoundByVisitors(searchText), '=', 1)
  const found = await posts
    .orderBy('publishedAt', 'desc')
    .orderBy('blogPost.noteId')
    .limit(size)
    .offset((page - 1) * size)
    .select(['token', 'blogPost.ownerId'])
    .execute()
  const notes = await Promise.all(found.map(({ token, ownerId }) => readPublicNote(visit, token, ownerId)))
  return notes.flat()
}

async function readPublicNote(visit: Visit, token: string, ownerId: string): Promise<LegacyNote[]> {
  const { data, author, publishedAt } = await readDirectShare(visit, token)
  // Withdrawn since the list was read.
  if (!data) return []
  return [
    {
      // Their writers get the whole note, with its own id: they can edit it here.
      ...toLegacyNote({ id: token, shareEncryptedUrl: token, publishedAt, ...data }),
      account: author?.name || author?.image ? { id: '', ...author } : null,
      // It leads to the blog, and nothing does from a note without an author.
      accountId: author || ownerId === visit.userId ? ownerId : null,
    },
  ]
}
