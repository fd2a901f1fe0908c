import type { NoteType } from '../../contracts/legacyNote.ts'
import type { Time } from '../../contracts/note.ts'
import type { DraftAttachment } from './noteDrafts.ts'

/** Without an id a new note, else what changes of one. */
export interface NoteToSave {
  id?: string | number | null
  content?: string | null
  /** Instead of a new text, what changes of the one that the service has by then. */
  editContent?: (content: string) => string
  type?: NoteType
  isArchived?: boolean
  isRecycle?: boolean
  isTop?: boolean
  isShare?: boolean
  /** The version that the change was made on. */
  baseVersion?: number
  attachments?: DraftAttachment[]
  /** Ids of the notes that this one names. */
  references?: string[]
  createdAt?: Time
  updatedAt?: Time
  metadata?: Record<string, unknown>
  /** Screens that follow `updateTicker` load again. On by default. */
  refresh?: boolean
  /** On by default. */
  showToast?: boolean
}
