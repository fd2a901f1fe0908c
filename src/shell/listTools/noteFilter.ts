import type { NoteListQuery } from '../../transport/notes/noteListQuery.ts'

/** What the filter's controls show. */
export interface FilterChoices {
  range: { from?: Date; to?: Date }
  tagStatus: 'all' | 'with' | 'without'
  /** Not an id: the numeric ids change when a tag is added. */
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

const startOfDay = (day: Date, offset = 0) =>
  new Date(day.getFullYear(), day.getMonth(), day.getDate() + offset)

/** The conditions for the lists, or null without any. A range includes all of its last day. */
export function toListFilter(choices: FilterChoices): NoteListQuery | null {
  const { range, tagStatus, tagPath, share, condition } = choices
  const filter: NoteListQuery = {
    ...(range.from && { createdFrom: startOfDay(range.from) }),
    ...(range.to && { createdTo: new Date(startOfDay(range.to, 1).getTime() - 1) }),
    ...(tagStatus === 'with' && (tagPath ? { tagPaths: [tagPath] } : { hasTag: true })),
    ...(tagStatus === 'without' && { hasTag: false }),
    ...(share !== 'all' && { isShare: share === 'public' }),
    ...(condition && { [condition]: true }),
  }
  if (Object.keys(filter).length === 0) return null
  chosen.set(filter, choices)
  return filter
}

/** Choices can't be derived from the filter: a selected tag is kept while notes without tags are shown. */
const chosen = new WeakMap<NoteListQuery, FilterChoices>()

/** The choices that led to a filter. */
export const choicesOf = (filter: NoteListQuery | null): FilterChoices =>
  (filter && chosen.get(filter)) ?? noChoices
