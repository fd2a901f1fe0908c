import type { NoteListFilter } from '../../stores/notes/pagedNoteLists.ts'
import type { NoteListQuery } from '../../transport/notes/noteListQuery.ts'

/** What the filter's controls show. */
export interface FilterChoices {
  range: { from?: Date; to?: Date }
  tagStatus: 'all' | 'with' | 'without'
  /** Numbers of tags change whenever another one is added. */
  tagPath: string | null
  share: 'all' | 'public' | 'private'
  condition: '' | 'hasLink' | 'hasFile' | 'hasTodo'
}

export const noChoices: FilterChoices = {
  range: {},
  tagStatus: 'all',
  tagPath: null,
  share: 'all',
  condition: '',
}

const isShareOf = { all: null, public: true, private: false }

const startOfDay = (day: Date, offset = 0) =>
  new Date(day.getFullYear(), day.getMonth(), day.getDate() + offset)

const utcDay = (day: Date | undefined) =>
  day ? new Date(Date.UTC(day.getFullYear(), day.getMonth(), day.getDate())) : null

/** The conditions for the lists, or null without any. A range includes all of its last day. */
export function toListFilter({
  range,
  tagStatus,
  tagPath,
  share,
  condition,
}: FilterChoices): NoteListQuery | null {
  const filter: NoteListQuery = {
    ...(range.from && { createdFrom: startOfDay(range.from) }),
    ...(range.to && { createdTo: new Date(startOfDay(range.to, 1).getTime() - 1) }),
    ...(tagStatus === 'with' && (tagPath ? { tagPaths: [tagPath] } : { hasTag: true })),
    ...(tagStatus === 'without' && { hasTag: false }),
    ...(share !== 'all' && { isShare: share === 'public' }),
    ...(condition && { [condition]: true }),
  }
  return Object.keys(filter).length > 0 ? filter : null
}

const conditionNames = ['hasLink', 'hasFile', 'hasTodo'] as const

/** The choices that lead to a filter. */
export function choicesOf(filter: NoteListQuery | null): FilterChoices {
  const { createdFrom, createdTo, hasTag, tagPaths, isShare } = filter ?? {}
  return {
    range: { from: createdFrom, to: createdTo && startOfDay(createdTo) },
    tagStatus: hasTag === false ? 'without' : hasTag || tagPaths ? 'with' : 'all',
    tagPath: tagPaths?.[0] ?? null,
    share: isShare === undefined ? 'all' : isShare ? 'public' : 'private',
    condition: conditionNames.find((name) => filter?.[name]) ?? '',
  }
}

/** The same for the record of the older lists. */
export const toFilterConfig = ({ range, tagStatus, share, condition }: FilterChoices, tagId: number | null) =>
  ({
    startDate: utcDay(range.from),
    endDate: utcDay(range.to),
    tagId,
    withoutTag: tagStatus === 'without',
    withFile: condition === 'hasFile',
    withLink: condition === 'hasLink',
    hasTodo: condition === 'hasTodo',
    isShare: isShareOf[share],
    isArchived: null,
  }) satisfies Partial<NoteListFilter>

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
