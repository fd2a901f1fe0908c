import type { Note, NoteAttachment, Time } from '../notes/note.ts'
import type { BlogProfile } from './blog.ts'

/** A note as the holder of its link reads it. */
export interface SharedNote extends Pick<Note, 'title' | 'content' | 'type' | 'createdAt' | 'updatedAt'> {
  attachments: Pick<NoteAttachment, 'id' | 'name' | 'path' | 'mime' | 'size'>[]
}

/** What a post's page shows of its blog. */
export type PostBlog = Pick<
  BlogProfile,
  'username' | 'title' | 'colorMode' | 'showAvatar' | 'showName' | 'commentsEnabled' | 'hidePoweredBy'
>

interface NeighbourPost {
  token: string
  title: string
}

/** What a link answers. Without `data`, a password is missing or wrong, or there is nothing to show. */
export interface ShareReply<Data> {
  error?: 'expired'
  hasPassword?: boolean
  data?: Data | null
}

/** The link of a file as its owner set it. */
export interface FileLink {
  shareEncryptedUrl: string
  /** Null if it never expires. */
  shareExpiryDate: Time | null
  /** Null without one, empty if it can't be decrypted. */
  sharePassword: string | null
}

/** A file as the holder of its link sees it. */
export interface SharedFile {
  name: string
  size: number
  mime: string
  /** Its path on the API origin, which opens without a session. */
  url: string
}

/** The owner gets the whole note, to edit it. */
export interface PublicShareReply extends ShareReply<SharedNote | Note> {
  theme?: string
  author?: { name: string; image: string } | null
  publishedAt?: Time
  /** Whether the page may name who wrote it. */
  showAuthor?: boolean
  /** Whether the reader owns the note. */
  canManage?: boolean
  /** The public blog on which the note is a post. */
  profile?: PostBlog | null
  /** The author's public blog. */
  authorProfile?: Pick<BlogProfile, 'username' | 'title'> | null
  /** The posts beside this one; `previous` is the older one. */
  navigation?: { previous: NeighbourPost | null; next: NeighbourPost | null } | null
}
