import { type NoteType, noteKindOf } from '../../contracts/legacyNote.ts'

/** What the store layer asks of a list of notes. */
export interface LegacyListFilter {
  /** -1 for any. */
  type?: NoteType | -1
  isShare?: boolean | null
  isArchived?: boolean | null
  isRecycle?: boolean | null
  size?: number
  /** No service reads it there: searching has procedures of its own. */
  searchText?: string
}

/** Without a cursor: every call answers the first page of its list. */
export const toLegacyListInput = ({ type, isShare, isArchived, isRecycle, size }: LegacyListFilter) => ({
  type: type === undefined || type === -1 ? undefined : noteKindOf(type),
  isShare: isShare ?? undefined,
  archived: isArchived || undefined,
  trashed: isRecycle || undefined,
  limit: size ?? 20,
})
