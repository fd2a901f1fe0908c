import type { z } from 'zod'
import { isReadByOthers } from '../../contracts/notes/isReadByOthers.ts'
import type { Note } from '../../contracts/notes/note.ts'
import type { noteInputs } from '../../contracts/notes/noteInputs.ts'
import { deviceStorage } from '../../platform/deviceStorage.ts'

/** Which notes a list holds. */
export type NoteListQuery = Partial<z.output<typeof noteInputs.list>>

/** Parses notes, for lists that are filtered by what the text has. The first notes don't need it. */
let traits: typeof import('../../contracts/notes/noteTraits.ts') | undefined

async function loadTraits() {
  traits ??= await import('../../contracts/notes/noteTraits.ts')
}

/** Notes per page: as many as the user has chosen on this device, else twenty. */
function pageSize(): number {
  const chosen = Number(deviceStorage.get('pageSize'))
  return chosen >= 10 && chosen <= 100 ? chosen : 20
}

export function withListDefaults<Query extends NoteListQuery>(query: Query) {
  // Without it, notes stay in the list until the service has answered.
  if (query.hasLink !== undefined || query.hasTodo !== undefined) loadTraits().catch(() => {})
  return { limit: pageSize(), ...query }
}

/** The service's order of a list: pinned notes first, then the newest. */
export function noteComparator({ sortBy = 'createdAt' }: NoteListQuery) {
  const timeOf = (note: Note) => new Date(note[sortBy]).getTime()
  return (a: Note, b: Note) => Number(b.isTop) - Number(a.isTop) || timeOf(b) - timeOf(a)
}

type FilteredMember =
  'trashed' | 'archived' | 'type' | 'isShare' | 'tagPaths' | 'attachments' | 'content' | 'createdAt'

type FilteredNote = Pick<Note, FilteredMember> & Partial<Pick<Note, 'shareExpiryDate'>>

/** A picture in several notes is attached to the first of them only. */
const showsFile = ({ attachments, content }: FilteredNote) =>
  attachments.length > 0 || content.includes('/api/file/')

/** Whether the service would list the note for a query. */
export function matchesQuery(note: FilteredNote, query: NoteListQuery): boolean {
  const { type, isShare, tagPath, archived = false, trashed = false, createdFrom, createdTo } = query
  const created = new Date(note.createdAt)
  return (
    note.trashed === trashed &&
    (trashed || note.archived === archived || (isShare === true && query.archived === undefined)) &&
    (!type || note.type === type) &&
    (isShare === undefined || isReadByOthers(note) === isShare) &&
    (query.hasTag === undefined || note.tagPaths.length > 0 === query.hasTag) &&
    (query.hasFile === undefined || showsFile(note) === query.hasFile) &&
    (query.hasLink === undefined || !traits || traits.hasLink(note.content) === query.hasLink) &&
    (query.hasTodo === undefined || !traits || traits.hasTodo(note.content) === query.hasTodo) &&
    [...(tagPath ? [tagPath] : []), ...(query.tagPaths ?? [])].every((wanted) =>
      note.tagPaths.some((path) => path === wanted || path.startsWith(`${wanted}/`)),
    ) &&
    (!createdFrom || created >= createdFrom) &&
    (!createdTo || created <= createdTo)
  )
}
