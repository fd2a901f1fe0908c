import { observable, toJS } from 'mobx'
import type { LegacyNote } from '../../contracts/notes/legacyNote.ts'
import { QuenzoStore } from '../../stores/notes/QuenzoStore.ts'
import { RootStore } from '../../stores/RootStore.ts'
import { currentText } from '../card/unsavedTexts.ts'

interface NoteMenu {
  isOpen: boolean
  /** The button or the clicked point. It remains set while the menu fades out. */
  anchor?: HTMLElement | { x: number; y: number }
  /** The card that it belongs to, or an element inside. */
  card?: Element
}

/** The state of the one menu that all cards share. */
export const noteMenu = observable.box<NoteMenu>({ isOpen: false }, { deep: false })

export const openNoteMenu = (anchor: NoteMenu['anchor'], card: Element) =>
  noteMenu.set({ isOpen: true, anchor, card })
export const closeNoteMenu = () => noteMenu.set({ ...noteMenu.get(), isOpen: false })

/**
 * Selects a copy, so that menus and dialogs can't mutate the record of the card. It may be selected already. It has the ticks
 * that are still being saved: an editor would otherwise begin with an outdated text.
 */
export function selectNote(note: LegacyNote) {
  const copy = structuredClone(toJS(note))
  RootStore.Get(QuenzoStore).curSelectedNote = { ...copy, content: currentText(note) }
}
