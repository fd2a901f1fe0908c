import type { BlogColorMode, BlogTheme } from '../../src/contracts/publishing/blog.ts'
import type { Flag } from '../database/columns.ts'

/** The link by which others read a note. */
interface NoteShareTable {
  noteId: string
  token: string
  expiresAt: number | null
  /** Encrypted, so that its owner can read it again. */
  sealedPassword: string | null
  theme: string
  showAuthor: 0 | 1
}

interface BlogTable {
  ownerId: string
  enabled: Flag
  title: string
  description: string
  theme: BlogTheme
  colorMode: BlogColorMode
  showAvatar: Flag
  showName: Flag
  seoTitle: string | null
  seoDescription: string | null
  linksJson: string
  commentsEnabled: Flag
  hidePoweredBy: Flag
  customDomain: string | null
  isDomainVerified: Flag
  updatedAt: number
}

interface BlogFollowTable {
  /** Who follows. */
  ownerId: string
  blogOwnerId: string
}

/** A note on its owner's blog. It stays one while the blog is switched off. */
interface BlogPostTable {
  noteId: string
  ownerId: string
  publishedAt: number
}

interface BlogCommentTable {
  id: string
  noteId: string
  /** Who wrote it. */
  ownerId: string
  content: string
  createdAt: number
}

/** The link by which others open a file. */
interface FileShareTable {
  fileId: string
  token: string
  expiresAt: number | null
  sealedPassword: string | null
}

/** A secret that opens a few times by its link. Without the link's token nobody can read it, this service included. */
interface SecretShareTable {
  id: string
  ownerId: string
  tokenHash: string
  sealedPayload: string
  expiresAt: number
  viewsLeft: number
}

/** Another site that a user follows, by its origin. */
interface SiteFollowTable {
  ownerId: string
  siteUrl: string
  createdAt: number
}

export interface PublishingTables {
  noteShare: NoteShareTable
  blog: BlogTable
  blogFollow: BlogFollowTable
  blogPost: BlogPostTable
  blogComment: BlogCommentTable
  fileShare: FileShareTable
  secretShare: SecretShareTable
  siteFollow: SiteFollowTable
}
