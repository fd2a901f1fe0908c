import { noteListKeyOf } from '../../startup/stores/frame/noteListPaths.ts'
import type { NoteListQuery } from '../../startup/transport/notes/noteListQuery.ts'

/** Which notes a page lists, by its path and query. */
export function listedNotes(path: string, query: URLSearchParams): NoteListQuery {
  const list = noteListKeyOf(path, query)
  if (list === 'notes') return { type: 'NOTE' }
  if (list === 'archived') return { archived: true }
  if (list === 'trash') return { trashed: true }
  const tagPath = query.get('tagPath')
  if (tagPath) return { tagPath }
  return list === 'all' ? {} : { type: 'QUENZ' }
}
