import type { z } from 'zod'
import { type LegacyNote, toLegacyNote } from '../../../src/contracts/notes/legacyNote.ts'
import type { hubInputs } from '../../../src/contracts/publishing/hubInputs.ts'
import { isFoundByVisitors } from '../../notes/searchNotes.ts'
import { publicPosts } from '../blog/publicPosts.ts'
import { readDirectShare } from '../blog/readPost.ts'
import type { Visit } from '../Visit.ts'

/** Bytes of the texts in one list. A few people with the longest notes could else fill the memory of the service. */
const longestTexts = 20_000_000

/** Returns posts of all public blogs, newest first. Beyond the limit, only the beginnings of texts by others. */
export async function listPublicNotes(
  visit: Visit,
  { page, size: length, searchText }: z.output<typeof hubInputs.notes>,
): Promise<LegacyNote[]> {
  let posts = publicPosts(visit.database)
  if (searchText) posts = posts.where(isFoundByVisitors(searchText), '=', 1)
  const found = await posts
    .orderBy('publishedAt', 'desc')
    .orderBy('blogPost.noteId')
    .limit(length)
    .offset((page - 1) * length)
    .select(['token', 'blogPost.ownerId'])
    .execute()
  const notes: LegacyNote[] = []
  let size = 0
  // One after the other, so that no more than one text too many is in memory.
  for (const { token, ownerId } of found) {
    for (const note of await readPublicNote(visit, token, ownerId)) {
      size += Buffer.byteLength(note.content)
      // Their writers edit this text.
      const isWhole = size <= longestTexts || ownerId === visit.userId
      notes.push(isWhole ? note : { ...note, content: beginningOf(note.content) })
    }
  }
  return notes
}

/** Copies the characters, because a slice keeps the whole text in memory. Half a comment would be shown as text. */
const beginningOf = (text: string) =>
  Buffer.from(text.slice(0, 1000).replace(/<!--(?![\s\S]*-->)[\s\S]*$/, '')).toString()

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
      accountId: author || ownerId === visit.userId ? ownerId : '',
    },
  ]
}
