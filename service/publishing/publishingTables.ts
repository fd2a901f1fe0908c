import type { ColumnType } from 'kysely'
import type { BlogColorMode, BlogTheme } from '../../src/contracts/publishing/blog.ts'
import type { Flag } from '../database/columns.ts'

/** A note's share link. */
interface NoteShareTable {
  noteId: string
  token: string
  expiresAt: number | null
  /** Encrypted, not hashed: the owner can view it. */
  sealedPassword: string | null
  theme: string
  showAuthor: 0 | 1
  /** It came with a post, and works only while that is on the blog. */
  isPostLink: 0 | 1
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
  /** The follower. */
  ownerId: string
  blogOwnerId: string
}

/** A published note. It stays published while the blog is disabled. */
interface BlogPostTable {
  noteId: string
  ownerId: string
  publishedAt: number
}

interface BlogCommentTable {
  id: string
  noteId: string
  /** The author. */
  ownerId: string
  content: string
  createdAt: number
}

/** A file's share link. */
interface FileShareTable {
  fileId: string
  token: string
  expiresAt: number | null
  sealedPassword: string | null
}

/** A secret with a limited number of views. It can only be decrypted with the link's token, which is not stored. */
interface SecretShareTable {
  id: string
  ownerId: string
  tokenHash: string
  sealedPayload: string
  expiresAt: number
  viewsLeft: number
  /** The secret of an App that it leads to. */
  appSecretId: ColumnType<string | null, string | null | undefined>
}

/** A followed site, by its origin. */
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
