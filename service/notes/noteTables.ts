import type { GeneratedAlways } from 'kysely'
import type { NoteKind } from '../../src/contracts/notes/note.ts'
import type { Flag } from '../database/columns.ts'

interface NoteTable {
  id: string
  ownerId: string
  type: NoteKind
  version: number
  isTop: Flag
  /** Times of the last pin and unpin, 0 if there was none. */
  pinnedAt: number
  unpinnedAt: number
  archived: Flag
  trashed: Flag
  /** The list that contains the note, derived from both flags. */
  shelf: GeneratedAlways<'notes' | 'archive' | 'trash'>
  createdAt: number
  updatedAt: number
  metadataJson: string
  title: string | null
  content: string
}

/** Derived from a note's text when it is saved, for searches and filters. */
interface NoteIndexTable {
  noteId: string
  hasLink: Flag
  hasTodo: Flag
  words: number
  searchText: string
  /** What visitors may search. Null if the note hides nothing from them. */
  shownText: string | null
}

/** When a note was last reviewed. */
interface NoteReviewTable {
  noteId: string
  reviewedAt: number
}

/** An earlier version of a note. */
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

/** A comment thread on a note, or on a range of its text (`scope` INLINE). */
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
