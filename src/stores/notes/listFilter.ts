import { observable } from 'mobx'
import type { NoteListQuery } from '../../transport/notes/noteListQuery.ts'
import type { NoteListKey } from '../frame/noteListPaths.ts'

/** Further conditions for all lists but the trash, until they are reset. */
export const listFilter = observable.box<NoteListQuery | null>(null, { deep: false })

export const filterOf = (list: NoteListKey): NoteListQuery | null =>
  list === 'trash' ? null : listFilter.get()
