import { observable } from 'mobx'
import type { Note } from '../../contracts/notes/note.ts'

/** New notes that wait for the uploads of their files. Lists show them meanwhile. */
export const notesOnTheirWay = observable.box<readonly Note[]>([], { deep: false })
