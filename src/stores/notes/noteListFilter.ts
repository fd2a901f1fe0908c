import type { NoteType } from '../../contracts/legacyNote.ts'

/** What the header's filter lets through. Null means either. */
export interface NoteListFilter {
  isArchived: boolean | null
  isRecycle: boolean
  isShare: boolean | null
  /** -1 for any. */
  type: NoteType | -1
  tagId: number | null
  withoutTag: boolean
  withFile: boolean
  withLink: boolean
  startDate: Date | null
  endDate: Date | null
  hasTodo: boolean
}

export const defaultNoteListFilter = (): NoteListFilter => ({
  isArchived: false,
  isRecycle: false,
  isShare: null,
  type: 0,
  tagId: null,
  withoutTag: false,
  withFile: false,
  withLink: false,
  startDate: null,
  endDate: null,
  hasTodo: false,
})
