import { hashtagPath } from '../../startup/contracts/hashtags/hashtags.ts'
import type { NoteListKey } from '../../startup/stores/frame/noteListPaths.ts'
import type { NoteListQuery } from '../../startup/transport/notes/noteListQuery.ts'

const oneHashtag = new RegExp(`^#(${hashtagPath})$`)

/** The tag whose notes an address asks for. A tag in a note leads to a search for it. */
function askedTag(list: NoteListKey, address: URLSearchParams): string | undefined {
  const searched = list === 'all' ? oneHashtag.exec(address.get('searchText')?.trim() ?? '')?.[1] : undefined
  return address.get('tagPath') || searched
}

/** Which notes a list holds. */
export function listedNotes(list: NoteListKey, address: URLSearchParams): NoteListQuery {
  if (list === 'notes') return { type: 'NOTE' }
  if (list === 'archived') return { archived: true }
  if (list === 'trash') return { trashed: true }
  const tagPath = askedTag(list, address)
  if (tagPath) return { tagPath }
  return list === 'all' ? {} : { type: 'QUENZ' }
}
