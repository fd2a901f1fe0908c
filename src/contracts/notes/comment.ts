import type { Time } from './note.ts'

interface CommentAuthor {
  id: string
  name: string
  image: string | null
}

export interface CommentMessage {
  id: string
  /** The message that this one answers. */
  parentId?: string
  content: string
  /** The message as a document of the editor, or null. */
  contentRich: unknown
  createdAt: Time
  editedAt: Time | null
  author: CommentAuthor
}

/** How many characters of the words that a discussion is about are stored. */
export const longestQuote = 10_000

/** A discussion of a note, or of words in its text. */
export interface CommentThread {
  id: string
  /** The first one began the thread. */
  messages: CommentMessage[]
  createdAt: Time
  resolvedAt: Time | null
  /** The words that it is about. */
  anchorText: string | null
  /** Where they stood. */
  anchor: Record<string, unknown> | null
}
