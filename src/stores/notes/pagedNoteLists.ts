import { type LegacyNote, NoteType } from '../../contracts/notes/legacyNote.ts'
import { PromisePageState } from '../state/PromisePageState.ts'
import type { OfflineNote } from '../unsent/offlineNote.ts'

export type ListedNote = (LegacyNote & { isExpand: boolean }) | OfflineNote

/** The filter of the older, paged lists. Null matches either value. */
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

type OfflineFilter = Partial<Pick<OfflineNote, 'type' | 'isArchived' | 'isRecycle'>>

export interface NotePageQuery {
  page: number
  size: number
  /** Overrides the store's filter. */
  filterConfig: Partial<NoteListFilter>
  /** Selects the offline notes of the list. */
  offlineFilter: OfflineFilter
}

export const matchesOfflineFilter = (note: OfflineNote, { type, isArchived, isRecycle }: OfflineFilter) =>
  note.type === (type ?? note.type) &&
  note.isArchived === (isArchived ?? note.isArchived) &&
  note.isRecycle === (isRecycle ?? note.isRecycle)

const { QUENZO, NOTE, TODO } = NoteType

/** The note lists that the store fetches page by page, without the query cache. */
export function createPagedNoteLists(fetchPage: (query: NotePageQuery) => Promise<ListedNote[]>) {
  const list = (filter: OfflineFilter, offlineFilter = filter) =>
    new PromisePageState<ListedNote, NoteListFilter>({
      function: ({ page, size, ...query }) =>
        fetchPage({ page, size, filterConfig: { ...filter, ...query }, offlineFilter }),
    })
  return {
    quenzoList: list({ type: QUENZO, isArchived: false, isRecycle: false }),
    noteOnlyList: list({ type: NOTE, isArchived: false, isRecycle: false }),
    todoList: list({ type: TODO, isArchived: false, isRecycle: false }),
    archivedList: list({ isArchived: true, isRecycle: false }),
    trashList: list({ isRecycle: true }),
    noteList: list({ isArchived: false }, { isRecycle: false }),
  }
}
