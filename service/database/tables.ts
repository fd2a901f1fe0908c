import type { ColumnType, Generated, GeneratedAlways } from 'kysely'
import type { FeatureCategory, RoadmapStage } from '../../src/contracts/feedback/featureRequest.ts'
import type { NoteKind } from '../../src/contracts/notes/note.ts'
import type { BlogColorMode, BlogTheme } from '../../src/contracts/publishing/blog.ts'
import type { FolderMode, ImportStatus } from '../../src/contracts/transfer/importJob.ts'
import type { ImportSource } from '../../src/contracts/transfer/importSources.ts'

/** Times are milliseconds since the epoch, flags 0 or 1, and columns that end in "Json" hold JSON text. */
type Flag = ColumnType<0 | 1, boolean, boolean>

interface NoteTable {
  id: string
  ownerId: string
  type: NoteKind
  version: number
  isTop: Flag
  /** When the note was last pinned, and last unpinned; 0 while it never was. */
  pinnedAt: number
  unpinnedAt: number
  archived: Flag
  trashed: Flag
  /** The one list that shows the note, by its two flags. */
  shelf: GeneratedAlways<'notes' | 'archive' | 'trash'>
  createdAt: number
  updatedAt: number
  metadataJson: string
  title: string | null
  content: string
}

/** What searches and filters need of a note's text, worked out when it is written. */
interface NoteIndexTable {
  noteId: string
  hasLink: Flag
  hasTodo: Flag
  words: number
  searchText: string
}

/** When a note was last reviewed. */
interface NoteReviewTable {
  noteId: string
  reviewedAt: number
}

/** A state of a note that a later one replaced. */
interface NoteVersionTable {
  noteId: string
  version: number
  type: NoteKind
  title: string | null
  content: string
  tagPathsJson: string
  referencesJson: string
  attachmentIdsJson: string
  createdAt: number
}

/** The tags that a note's text names, and each of their parents. */
interface NoteTagTable {
  ownerId: string
  path: string
  noteId: string
  /** The tag's place among those of the text; null for a parent that the text does not name itself. */
  position: number | null
}

interface NoteReferenceTable {
  fromNoteId: string
  toNoteId: string
  position: number
}

/** A tag's own settings. They stay when its last note goes, and wait for its return. */
interface TagTable {
  id: string
  ownerId: string
  path: string
  icon: string | null
  sortOrder: number
}

interface FileTable {
  id: string
  ownerId: string
  noteId: string | null
  position: number
  folderId: string | null
  trashed: ColumnType<0 | 1, boolean | undefined, boolean>
  /** The path of its folder, if that was deleted: restoring the file makes it again. */
  deletedFolder: string | null
  name: string
  /** The generated name under which the bytes lie in the data folder. */
  storedAs: string
  mime: string
  size: number
  metadataJson: string
  createdAt: number
}

/** A folder of files. Its parents are folders too, by path. */
interface ResourceFolderTable {
  id: string
  ownerId: string
  path: string
  sortOrder: number
  createdAt: number
}

interface ConfigTable {
  ownerId: string
  key: string
  valueJson: string
}

/** What an administrator has set for everybody, encrypted: some of it is secret. */
interface WorkspaceSettingTable {
  key: string
  sealedJson: string
}

/** How a user has arranged the built-in and the Apps' entries of one place in the client. */
interface ContributionLayoutTable {
  ownerId: string
  target: string
  surface: string
  orderJson: string
  collapsedJson: string
}

/** A discussion of a note, or of words in its text (`scope` INLINE). */
interface CommentThreadTable {
  id: string
  noteId: string
  scope: 'NOTE' | 'INLINE'
  anchorText: string | null
  anchorJson: string | null
  createdAt: number
  resolvedAt: number | null
}

interface CommentMessageTable {
  id: string
  threadId: string
  parentId: string | null
  authorId: string
  content: string
  richJson: string | null
  createdAt: number
  editedAt: number | null
}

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

/** A program's key to its owner's notes. Of the secret only a hash is stored. */
interface AgentTokenTable {
  id: string
  ownerId: string
  tokenHash: string
  name: string
  scopesJson: string
  expiresAt: number | null
  lastUsedAt: number | null
  createdAt: number
}

/** A problem or a wrong translation that somebody has reported. */
interface BugReportTable {
  id: Generated<number>
  ownerId: string
  message: string
  url: string | null
  userAgent: string | null
  logsJson: string
  createdAt: number
}

/** What somebody would like the application to have. */
interface FeatureRequestTable {
  id: string
  ownerId: string
  title: string
  description: string
  category: FeatureCategory
  roadmapStatus: RoadmapStage | null
  /** When it got its place on the roadmap. */
  stagedAt: number | null
  hidden: Flag
  createdAt: number
}

interface FeatureVoteTable {
  requestId: string
  ownerId: string
  value: 1 | -1
}

interface FeatureImageTable {
  requestId: string
  fileId: string
  position: number
}

interface FeatureCommentTable {
  id: string
  requestId: string
  ownerId: string
  body: string
  createdAt: number
}

export interface ImportJobTable {
  id: string
  ownerId: string
  /** A request that is sent twice creates one job. */
  clientRequestId: string
  source: ImportSource
  status: ImportStatus
  errorCode: string | null
  archiveSize: string
  expandedBytes: number
  detectedNoteCount: number
  detectedAssetCount: number
  importedNoteCount: number
  skippedNoteCount: number
  importedAssetCount: number
  folderMode: FolderMode
  rootTagPath: string | null
  duplicatePolicy: 'SKIP' | 'MANUAL'
  createdAt: number
  changedAt: number
}

/** A part of an archive that has arrived. */
interface ImportPartTable {
  jobId: string
  partNumber: number
  etag: string
  size: number
}

/** Where an imported note comes from, so that the same archive does not bring it twice. */
interface ImportedNoteTable {
  noteId: string
  ownerId: string
  jobId: string
  origin: string
}

interface ImportedFileTable {
  fileId: string
  ownerId: string
  jobId: string
  origin: string
}

interface OutboxTable {
  id: Generated<number>
  recipient: string
  subject: string
  text: string
  createdAt: number
}

/** The part of the auth library's table that this service reads and writes. */
interface UserTable {
  id: string
  name: string
  email: string
  username: string | null
  displayUsername: string | null
  image: string | null
  /** Null for accounts that are older than roles. */
  role: string | null
}

/** Accounts and sessions belong to the auth library, which makes its tables itself. */
export interface Tables {
  user: UserTable
  note: NoteTable
  noteIndex: NoteIndexTable
  noteReview: NoteReviewTable
  noteVersion: NoteVersionTable
  noteTag: NoteTagTable
  noteReference: NoteReferenceTable
  tag: TagTable
  file: FileTable
  resourceFolder: ResourceFolderTable
  config: ConfigTable
  workspaceSetting: WorkspaceSettingTable
  outbox: OutboxTable
  contributionLayout: ContributionLayoutTable
  agentToken: AgentTokenTable
  noteShare: NoteShareTable
  blog: BlogTable
  blogFollow: BlogFollowTable
  blogPost: BlogPostTable
  blogComment: BlogCommentTable
  fileShare: FileShareTable
  secretShare: SecretShareTable
  siteFollow: SiteFollowTable
  commentThread: CommentThreadTable
  commentMessage: CommentMessageTable
  importJob: ImportJobTable
  importPart: ImportPartTable
  importedNote: ImportedNoteTable
  importedFile: ImportedFileTable
  bugReport: BugReportTable
  featureRequest: FeatureRequestTable
  featureVote: FeatureVoteTable
  featureImage: FeatureImageTable
  featureComment: FeatureCommentTable
}
