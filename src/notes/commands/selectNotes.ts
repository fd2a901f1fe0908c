import type { LegacyNote } from '../../contracts/notes/legacyNote.ts'
import { QuenzoStore } from '../../stores/notes/QuenzoStore.ts'
import { RootStore } from '../../stores/RootStore.ts'
import { notesIn } from '../slots/useCardField.ts'

/** Begins a selection of several notes. */
export function beginSelection(notes: readonly Pick<LegacyNote, 'id'>[]) {
  const store = RootStore.Get(QuenzoStore)
  store.isMultiSelectMode = true
  store.curMultiSelectIds = [...new Set([...store.curMultiSelectIds, ...notes.map(({ id }) => id)])]
}

/** Selects all notes that the list on screen has loaded. */
export function selectAllNotes() {
  const store = RootStore.Get(QuenzoStore)
  store.isMultiSelectMode = true
  store.curMultiSelectIds = listedNotes().map(({ id }) => id)
}

export function selectedNotes(): LegacyNote[] {
  const ids = new Set(RootStore.Get(QuenzoStore).curMultiSelectIds)
  return listedNotes().filter(({ id }) => ids.has(id))
}

/** The notes of the list on screen, also those whose cards are not mounted. */
function listedNotes(): LegacyNote[] {
  const fields = [...document.querySelectorAll('.feed-content [data-card-field]')]
  return [...new Map(fields.flatMap(notesIn).map((note) => [note.id, note])).values()]
}
