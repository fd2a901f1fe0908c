import { normalizePath } from '../../platform/trailingSlash.ts'
import { NOTE_LIST_KEYS } from './noteListPaths.ts'

export type TrashTab = 'notes' | 'apps' | 'resources'

/** What the page of the trash shows. */
export function trashTabOf(address: URLSearchParams): TrashTab {
  const tab = address.get('tab')
  return tab === 'apps' || tab === 'resources' ? tab : 'notes'
}

/** What the page shows in place of notes, if it is the trash. */
export function otherTrashOf(path: string, search: string): 'apps' | 'resources' | undefined {
  const tab = trashTabOf(new URLSearchParams(search))
  return tab !== 'notes' && normalizePath(path) === NOTE_LIST_KEYS.trash ? tab : undefined
}
