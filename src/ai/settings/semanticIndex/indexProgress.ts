import type { NoteIndexStatus } from '../../../contracts/notes/noteIndexStatus.ts'

/** Whether notes are still being indexed. Indexing stops at the limit. */
export const isIndexing = (status: NoteIndexStatus | undefined): boolean =>
  status?.enabled === true && !status.atLimit && status.indexed < status.total

export const percentIndexed = ({ indexed, total }: NoteIndexStatus): number =>
  total === 0 ? 0 : Math.round((indexed / total) * 100)
