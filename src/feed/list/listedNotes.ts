import type { NoteListKey } from '../../stores/frame/noteListPaths.ts'
import { listedTag } from '../../stores/tags/listedTag.ts'
import type { NoteListQuery } from '../../transport/notes/noteListQuery.ts'

/** Which notes a list holds. */
export function listedNotes(list: NoteListKey, address: URLSearchParams): NoteListQuery {
  if (list === 'notes') return { type: 'NOTE' }
  if (list === 'archived') return { archived: true }
  if (list === 'trash') return { trashed: true }
  const tagPath = listedTag(list, address)
  if (tagPath) return { tagPath }
  return list === 'all' ? {} : { type: 'QUENZ' }
}
