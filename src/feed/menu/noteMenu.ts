import { observable } from 'mobx'
import type { LegacyNote } from '../../contracts/legacyNote.ts'
import { QuenzoStore } from '../../stores/notes/QuenzoStore.ts'
import { RootStore } from '../../stores/RootStore.ts'

interface NoteMenu {
  isOpen: boolean
  /** A button that it hangs on, or the point at which somebody clicked. It stays there while it fades. */
  anchor?: HTMLElement | { x: number; y: number }
}

/** The menu of the selected note. One serves all cards: there may be thousands. */
export const noteMenu = observable.box<NoteMenu>({ isOpen: false }, { deep: false })

export const openNoteMenu = (anchor: NoteMenu['anchor']) => noteMenu.set({ isOpen: true, anchor })
export const closeNoteMenu = () => noteMenu.set({ ...noteMenu.get(), isOpen: false })

/** What menus and dialogs do with the note must not reach the card's own record. */
export function selectNote(note: LegacyNote) {
  RootStore.Get(QuenzoStore).curSelectedNote = structuredClone(note)
}
