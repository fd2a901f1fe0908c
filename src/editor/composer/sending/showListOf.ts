import { NoteType } from '../../../startup/contracts/legacyNote.ts'
import { currentNoteListKey, NOTE_LIST_KEYS } from '../../../startup/stores/frame/noteListPaths.ts'
import { QuenzoStore } from '../../../startup/stores/notes/QuenzoStore.ts'
import { RootStore } from '../../../startup/stores/RootStore.ts'
import { navigate } from '../../../startup/transport/navigate.ts'

/** Leads to the list that new notes of a type go to, unless it is on screen. */
export function showListOf(type: NoteType) {
  const { quenzo, notes } = NOTE_LIST_KEYS
  const isThere =
    type === NoteType.NOTE ? currentNoteListKey() === 'notes' : window.location.pathname === quenzo
  if (isThere) return
  navigate(type === NoteType.NOTE ? notes : quenzo)
  RootStore.Get(QuenzoStore).forceQuery += 1
}
