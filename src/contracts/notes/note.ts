/** QUENZ is a short note. */
export type NoteKind = 'QUENZ' | 'NOTE'

/** An ISO string in optimistic notes, a date in those from the service. */
export type Time = Date | string

export interface NoteAttachment {
  id: string
  name: string
  path: string
  mime: string
  size: number
  metadata?: Record<string, unknown> | null
}

export interface Note {
  id: string
  type: NoteKind
  title: string | null
  content: string
  /** Sent back as `baseVersion` when the note is updated. */
  version: number
  isTop: boolean
  archived: boolean
  trashed: boolean
  tagPaths: string[]
  references: { toNoteId: string }[]
  referencedBy: { fromNoteId: string }[]
  historyCount: number
  commentCount: number
  isShare: boolean
  shareEncryptedUrl: string | null
  shareExpiryDate: Time | null
  sharePassword: string | null
  shareHasPassword?: boolean
  shareTheme?: string | null
  shareShowAuthor?: boolean | null
  showOnProfile: boolean
  /** What readers have written below it on the blog. */
  postCommentCount?: number
  /** Null while the blog is off. */
  publishedAt: Time | null
  attachments: NoteAttachment[]
  metadata?: Record<string, unknown> | null
  createdAt: Time
  updatedAt: Time
}

export interface NoteListPage {
  items: Note[]
  /** Absent on the last page. */
  nextCursor?: string
}

/** A file that exported notes have or show, such as a cover. */
export interface ExportedFile extends Omit<NoteAttachment, 'size'> {
  /** The path of its folder. */
  folder?: string | null
  createdAt?: Time
}

export interface ExportedNote extends Note {
  /** The id that an imported note had in the account that it came from. Absent once its text has changed. */
  formerId?: string
}

/** A part of all notes, for a backup. */
export interface NoteExportPage extends NoteListPage {
  items: ExportedNote[]
  /** Older services leave them out. */
  files?: ExportedFile[]
  /** In the whole scope. */
  total: number
  snapshotAt: string
}

export interface RelatedNotes {
  /** "embedding" if the notes were found by meaning. */
  mode: 'embedding' | 'lexical'
  items: Note[]
}

/** An earlier state of a note, from its history. */
export interface NoteVersion {
  version: number
  type: NoteKind
  title: string | null
  content: string
  tagPaths: string[]
  /** Ids of the linked notes. */
  references: string[]
  attachments: NoteAttachment[]
  createdAt: Time
}
