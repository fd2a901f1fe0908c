import type { LegacyNote } from '../../contracts/notes/legacyNote.ts'
import type { LegacyNoteChange } from '../legacyApi/upsertLegacyNote.ts'
import type { DraftAttachment } from './noteDrafts.ts'

type ListedMember = 'isShare' | 'metadata' | 'createdAt' | 'updatedAt'

/** Without an id a new note, else the changes to one. */
export interface NoteToSave
  extends Omit<LegacyNoteChange, 'title' | ListedMember>,
    Partial<Pick<LegacyNote, ListedMember>> {
  /** Replaces `content`: edits the text that the service has by then. */
  editContent?: (content: string) => string
  attachments?: DraftAttachment[]
  /** Ids of the notes that this one links to. */
  references?: string[]
  /** Whether screens that observe `updateTicker` reload. On by default. */
  refresh?: boolean
  /** On by default. */
  showToast?: boolean
}
