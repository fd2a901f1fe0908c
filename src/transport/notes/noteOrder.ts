import type { Note } from '../../contracts/note.ts'
import type { NoteListQuery } from './noteListQuery.ts'

/** Compares two notes as the service orders a list: pinned ones first, then the newest. 0 for the same place. */
export function noteOrder({ sortBy = 'createdAt' }: NoteListQuery) {
  const timeOf = (note: Note) => new Date(note[sortBy]).getTime()
  return (a: Note, b: Note) => Number(b.isTop) - Number(a.isTop) || timeOf(b) - timeOf(a)
}
