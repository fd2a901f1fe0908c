import type { ComposerFile } from '../../attachments/ComposerFile.ts'
import type { NoteType } from '../../contracts/legacyNote.ts'

/** A note as it leaves the editor. */
export interface ComposerSendRequest {
  /** Markdown. */
  content: string
  /** All of them are stored. */
  files: (ComposerFile & { uploadPath: string })[]
  noteType?: NoteType
  /** Ids of the notes that it names. */
  references: string[]
}
