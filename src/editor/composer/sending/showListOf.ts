import { NoteType } from '../../../contracts/legacyNote.ts'
import { currentNoteListKey, NOTE_LIST_KEYS } from '../../../stores/frame/noteListPaths.ts'
import { QuenzoStore } from '../../../stores/notes/QuenzoStore.ts'
import { RootStore } from '../../../stores/RootStore.ts'
import { navigate } from '../../../transport/navigate.ts'

/** Leads to the list that new notes of a type go to, unless it is on screen. */
export function showListOf(type: NoteType) {
  const { quenzo, notes } = NOTE_LIST_KEYS
  const isThere =
    type === NoteType.NOTE ? currentNoteListKey() === 'notes' : window.location.pathname === quenzo
  if (isThere) return
  navigate(type === NoteType.NOTE ? notes : quenzo)
  RootStore.Get(QuenzoStore).forceQuery += 1
}
