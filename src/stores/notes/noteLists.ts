import { type LegacyNote, NoteType } from '../../contracts/legacyNote.ts'
import { PromisePageState } from '../PromisePageState.ts'
import type { NoteListFilter } from './noteListFilter.ts'
import type { OfflineNote } from './offlineNote.ts'

export type ListedNote = (LegacyNote & { isExpand: boolean }) | OfflineNote

export interface NotePageQuery {
  page: number
  size: number
  /** Holds over the header's filter. */
  filterConfig: Partial<NoteListFilter>
  /** What notes of this device must be to stand in the list. */
  offlineFilter: Partial<Pick<OfflineNote, 'type' | 'isArchived' | 'isRecycle'>>
}

type OfflineFilter = NotePageQuery['offlineFilter']

export const isListed = (note: OfflineNote, { type, isArchived, isRecycle }: OfflineFilter) =>
  note.type === (type ?? note.type) &&
  note.isArchived === (isArchived ?? note.isArchived) &&
  note.isRecycle === (isRecycle ?? note.isRecycle)

const { QUENZO, NOTE, TODO } = NoteType

/** The lists of notes that the store layer fetches page by page. */
export function noteLists(fetchPage: (query: NotePageQuery) => Promise<ListedNote[]>) {
  const list = (filter: OfflineFilter, offlineFilter = filter) =>
    new PromisePageState<ListedNote, NoteListFilter>({
      function: ({ page, size, ...asked }) =>
        fetchPage({ page, size, filterConfig: { ...filter, ...asked }, offlineFilter }),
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
