import type { Note, NoteAttachment, Time } from './note.ts'

/** A note as the holder of its link reads it. */
export interface SharedNote extends Pick<Note, 'title' | 'content' | 'type' | 'createdAt' | 'updatedAt'> {
  attachments: Pick<NoteAttachment, 'id' | 'name' | 'path' | 'mime' | 'size'>[]
}

/** What a link answers. Without `data`, a password is missing or wrong, or there is nothing to show. */
export interface PublicShareReply {
  error?: 'expired'
  hasPassword?: boolean
  data?: SharedNote | null
  theme?: string
  author?: { name: string; image: string } | null
  publishedAt?: Time
  /** Whether the page may name who wrote it. */
  showAuthor?: boolean
}
