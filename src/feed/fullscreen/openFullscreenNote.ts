import type { LegacyNote } from '../../contracts/legacyNote.ts'
import { QuenzoStore } from '../../stores/notes/QuenzoStore.ts'
import { RootStore } from '../../stores/RootStore.ts'
import { selectNote } from '../menu/noteMenu.ts'

/** Shows a note on the whole screen. */
export function openFullscreenNote(note: LegacyNote) {
  selectNote(note)
  RootStore.Get(QuenzoStore).fullscreenEditorNoteId = note.id
}
