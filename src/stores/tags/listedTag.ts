import { hashtagPath } from '../../contracts/hashtags/hashtags.ts'
import type { NoteListKey } from '../frame/noteListPaths.ts'

const oneHashtag = new RegExp(`^#(${hashtagPath})$`)

/** The tag whose notes an address asks for. A tag in a note leads to a search for it. */
export function listedTag(list: NoteListKey, address: URLSearchParams): string | undefined {
  const searched = list === 'all' ? oneHashtag.exec(address.get('searchText')?.trim() ?? '')?.[1] : undefined
  return address.get('tagPath') || searched
}
