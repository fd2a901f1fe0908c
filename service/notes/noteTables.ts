import type { GeneratedAlways } from 'kysely'
import type { NoteKind } from '../../src/contracts/notes/note.ts'
import type { Flag } from '../database/columns.ts'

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

interface NoteReferenceTable {
  fromNoteId: string
  toNoteId: string
  position: number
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

export interface NoteTables {
  note: NoteTable
  noteIndex: NoteIndexTable
  noteReview: NoteReviewTable
  noteVersion: NoteVersionTable
  noteReference: NoteReferenceTable
  commentThread: CommentThreadTable
  commentMessage: CommentMessageTable
}
