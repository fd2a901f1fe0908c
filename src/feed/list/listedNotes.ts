import type { NoteListKey } from '../../startup/stores/frame/noteListPaths.ts'
import { listedTag } from '../../startup/stores/tags/listedTag.ts'
import type { NoteListQuery } from '../../startup/transport/notes/noteListQuery.ts'

/** Which notes a list holds. */
export function listedNotes(list: NoteListKey, address: URLSearchParams): NoteListQuery {
  if (list === 'notes') return { type: 'NOTE' }
  if (list === 'archived') return { archived: true }
  if (list === 'trash') return { trashed: true }
  const tagPath = listedTag(list, address)
  if (tagPath) return { tagPath }
  return list === 'all' ? {} : { type: 'QUENZ' }
}
