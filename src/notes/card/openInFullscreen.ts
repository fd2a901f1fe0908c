import type { LegacyNote } from '../../contracts/notes/legacyNote.ts'
import { DialogStore } from '../../stores/DialogStore.ts'
import { QuenzoStore } from '../../stores/notes/QuenzoStore.ts'
import { RootStore } from '../../stores/RootStore.ts'
import { selectNote } from '../menu/noteMenu.ts'

/** A dialog that lists notes closes: it would cover the one that people have opened there. */
export function openInFullscreen(note: LegacyNote) {
  DialogStore.close()
  selectNote(note)
  RootStore.Get(QuenzoStore).fullscreenEditorNoteId = note.id
}
