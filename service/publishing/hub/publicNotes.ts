import type { z } from 'zod'
import { type LegacyNote, toLegacyNote } from '../../../src/contracts/notes/legacyNote.ts'
import type { hubInputs } from '../../../src/contracts/publishing/hubInputs.ts'
import { isFoundByVisitors } from '../../notes/searchNotes.ts'
import { publicPosts } from '../blog/publicPosts.ts'
import { readDirectShare } from '../blog/readPost.ts'
import type { Visit } from '../Visit.ts'

/** Returns posts of all public blogs, newest first. */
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
  // Unpublished since the list was queried.
  if (!data) return []
  return [
    {
      // Authors get the note's real id, to edit it.
      ...toLegacyNote({ id: token, shareEncryptedUrl: token, publishedAt, ...data }),
      account: author?.name || author?.image ? { id: '', ...author } : null,
      // The id links to the blog, which would reveal the author of an anonymous note.
      accountId: author || ownerId === visit.userId ? ownerId : null,
    },
  ]
}
