import { setImmediate } from 'node:timers/promises'
import type { z } from 'zod'
import { fnv1aHash } from '../../../src/contracts/notes/fnv1aHash.ts'
import { type LegacyNote, toLegacyNote } from '../../../src/contracts/notes/legacyNote.ts'
import type { hubInputs } from '../../../src/contracts/publishing/hubInputs.ts'
import { isFoundByVisitors } from '../../notes/searchNotes.ts'
import { publicPosts } from '../blog/publicPosts.ts'
import { readDirectShare } from '../blog/readPost.ts'
import type { Visit } from '../Visit.ts'

/** Characters of a text by somebody else. Cards show less, and lead to the whole text. */
const longestText = 20_000

/** Characters of one's own texts, which come whole because their writer edits them. Others behind them are read-only. */
const mostOwnText = 20_000_000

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
    .select(['token', 'blogPost.ownerId', 'blogPost.noteId'])
    .execute()
  const notes: LegacyNote[] = []
  let ownText = 0
  for (const { token, ownerId, noteId } of found) {
    // Others are answered in between: a list can name a hundred long texts.
    await setImmediate()
    const isEditable = ownerId === visit.userId && ownText < mostOwnText
    const reader = isEditable ? visit : { ...visit, userId: undefined }
    const { data, author, publishedAt } = await readDirectShare(reader, token, undefined, longestText)
    // Unpublished since the list was queried.
    if (!data) continue
    if (isEditable) ownText += data.content.length
    // The id links to the blog, which would reveal the author of an anonymous note.
    const namesAuthor = isEditable || (author && ownerId !== visit.userId)
    notes.push({
      // Authors get the note's real id, to edit it.
      ...toLegacyNote({ id: token, shareEncryptedUrl: token, publishedAt, ...data }),
      account: author?.name || author?.image ? { id: '', ...author } : null,
      accountId: namesAuthor ? ownerId : '',
      coverSeed: fnv1aHash(noteId),
    })
  }
  return notes
}
