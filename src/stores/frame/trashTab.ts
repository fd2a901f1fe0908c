import { normalizePath } from '../../platform/trailingSlash.ts'
import { NOTE_LIST_KEYS } from './noteListPaths.ts'

export type TrashTab = 'notes' | 'resources'

/** What the page of the trash shows. */
export const trashTabOf = (address: URLSearchParams): TrashTab =>
  address.get('tab') === 'resources' ? 'resources' : 'notes'

/** Whether the page shows deleted files in place of notes. */
export const showsTrashedFiles = (path: string, search: string) =>
  normalizePath(path) === NOTE_LIST_KEYS.trash && trashTabOf(new URLSearchParams(search)) === 'resources'
