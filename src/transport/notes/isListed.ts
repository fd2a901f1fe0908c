import type { Note } from '../../contracts/note.ts'
import type { NoteListQuery } from './noteListQuery.ts'

const liesIn = (tag: string) => (path: string) => path === tag || path.startsWith(`${tag}/`)

/** Whether the service would list the note for a query. */
export function isListed(note: Note, query: NoteListQuery): boolean {
  const { type, isShare, tagPath, archived = false, trashed = false, createdFrom, createdTo } = query
  const created = new Date(note.createdAt)
  return (
    note.trashed === trashed &&
    (trashed || note.archived === archived) &&
    (!type || note.type === type) &&
    (isShare === undefined || note.isShare === isShare) &&
    (!tagPath || note.tagPaths.some(liesIn(tagPath))) &&
    (!createdFrom || created >= createdFrom) &&
    (!createdTo || created <= createdTo)
  )
}
