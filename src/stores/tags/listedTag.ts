import { hashtagPath } from '../../contracts/tags/hashtags/hashtags.ts'
import type { NoteListKey } from '../frame/noteListPaths.ts'

const oneHashtag = new RegExp(`^#(${hashtagPath})$`)

/** The tag that the address filters a list by. Tags in notes link to a search for the tag. */
export function listedTag(list: NoteListKey, query: URLSearchParams): string | undefined {
  const searched = list === 'all' ? oneHashtag.exec(query.get('searchText')?.trim() ?? '')?.[1] : undefined
  return (query.get('tagPath') || searched)?.normalize()
}
