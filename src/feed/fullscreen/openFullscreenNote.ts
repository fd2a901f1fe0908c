import type { LegacyNote } from '../../startup/contracts/legacyNote.ts'
import { QuenzoStore } from '../../startup/stores/notes/QuenzoStore.ts'
import { RootStore } from '../../startup/stores/RootStore.ts'
import { selectNote } from '../menu/noteMenu.ts'

/** Shows a note on the whole screen. */
export function openFullscreenNote(note: LegacyNote) {
  selectNote(note)
  RootStore.Get(QuenzoStore).fullscreenEditorNoteId = note.id
}
