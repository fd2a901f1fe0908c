// Related rows of a note as JSON subqueries, so that a page of notes takes one query.
import { sql } from 'kysely'
import type { NoteAttachment } from '../../src/contracts/notes/note.ts'
import { filePath } from '../files/filePath.ts'

export const tagPaths = sql<string>`(
  SELECT json_group_array(path ORDER BY position) FROM noteTag WHERE noteId = note.id AND position IS NOT NULL
)`

/** Whether the note has this tag or a descendant of it. */
export const isTagged = (ownerId: string, path: string) => sql<0 | 1>`EXISTS (
  SELECT 1 FROM noteTag WHERE noteTag.ownerId = ${ownerId} AND path = ${path} AND noteId = note.id
)`

export const referencedIds = sql<string>`(
  SELECT json_group_array(toNoteId ORDER BY position) FROM noteReference WHERE fromNoteId = note.id
)`

export const referringIds = sql<string>`(
  SELECT json_group_array(fromNoteId) FROM noteReference WHERE toNoteId = note.id
)`

export const attachmentIds = sql<string>`(
  SELECT json_group_array(id ORDER BY position) FROM file WHERE noteId = note.id
)`

const attachment = sql`json_object(
  'id', file.id, 'name', name, 'storedAs', storedAs, 'mime', mime, 'size', size, 'metadata', json(metadataJson)
)`

export const attachments = sql<string>`(
  SELECT json_group_array(${attachment} ORDER BY position) FROM file WHERE noteId = note.id
)`

/** Attachments of a version that still exist. */
export const attachmentsOfVersion = sql<string>`(
  SELECT json_group_array(${attachment} ORDER BY kept.key)
  FROM json_each(noteVersion.attachmentIdsJson) AS kept JOIN file ON file.id = kept.value
)`

export function readAttachments(json: string): NoteAttachment[] {
  const files: (Omit<NoteAttachment, 'path'> & { storedAs: string })[] = JSON.parse(json)
  return files.map(({ storedAs, ...file }) => ({ ...file, path: filePath({ storedAs }) }))
}

/** Counts what the comments panel shows: messages in open threads on the note. */
export const commentCount = sql<number>`(
  SELECT count(*) FROM commentMessage JOIN commentThread ON commentThread.id = threadId
  WHERE commentThread.noteId = note.id AND scope = 'NOTE' AND resolvedAt IS NULL
)`

export const postCommentCount = sql<number>`(SELECT count(*) FROM blogComment WHERE noteId = note.id)`

export const historyCount = sql<number>`(SELECT count(*) FROM noteVersion WHERE noteId = note.id)`

/** The link of a post only works while others find it on the blog. Until then it waits, so that the post returns to its address. */
export const isLinkOffered = sql<boolean>`(
  NOT noteShare.isPostLink
  OR EXISTS (SELECT 1 FROM blogPost JOIN blog USING (ownerId) WHERE blogPost.noteId = noteShare.noteId AND enabled)
)`

export const isPost = sql<0 | 1>`EXISTS (SELECT 1 FROM blogPost WHERE noteId = note.id)`

/** When it was published on the blog. Null while that is off. */
export const publishedAt = sql<number | null>`(
  SELECT publishedAt FROM blogPost JOIN blog USING (ownerId) WHERE noteId = note.id AND enabled
)`
