import type { NoteListFilter } from '../../stores/notes/pagedNoteLists.ts'

// Separate from the form's code: the search pill needs these before the form opens.

export const hasActiveNoteFilter = (searchText: string, filter: NoteListFilter): boolean =>
  searchText !== '' ||
  filter.tagId !== null ||
  filter.withoutTag ||
  filter.withFile ||
  filter.withLink ||
  filter.hasTodo ||
  filter.isShare !== null ||
  filter.startDate !== null ||
  filter.endDate !== null ||
  filter.type !== 0

/** Removes the parameters of the filter from a query string. */
export function stripFilterParams(search: string): string {
  const query = new URLSearchParams(search)
  for (const name of ['searchText', 'tagId', 'withoutTag', 'withFile', 'withLink', 'hasTodo'])
    query.delete(name)
  return query.size > 0 ? `?${query}` : ''
}
