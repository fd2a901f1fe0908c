import type { LegacyNote } from '../../contracts/notes/legacyNote.ts'
import { isNoteListPath } from '../../stores/frame/noteListPaths.ts'
import { QuenzoStore } from '../../stores/notes/QuenzoStore.ts'
import { RootStore } from '../../stores/RootStore.ts'
import { UserStore } from '../../stores/user/UserStore.ts'
import { isForeignNote } from '../card/isForeignNote.ts'
import { notesIn } from '../slots/useCardField.ts'

/** Begins a selection of several notes. */
export function beginSelection(notes: readonly Pick<LegacyNote, 'id'>[]) {
  const store = RootStore.Get(QuenzoStore)
  store.isMultiSelectMode = true
  store.curMultiSelectIds = [...new Set([...store.curMultiSelectIds, ...notes.map(({ id }) => id)])]
}

/** Selects all of the user's notes in the list on screen, which loads the rest of them. Once more, and it stops there. */
export function selectAllNotes() {
  const store = RootStore.Get(QuenzoStore)
  if (store.isSelectingAll) {
    store.isSelectingAll = false
    return
  }
  selectLoadedNotes()
  // The hub, where most notes are other people's, loads no more for this, and would never finish.
  store.isSelectingAll = isNoteListPath(window.location.pathname)
}

export function selectLoadedNotes() {
  const store = RootStore.Get(QuenzoStore)
  store.isMultiSelectMode = true
  store.curMultiSelectIds = listedNotes().map(({ id }) => id)
}

export function selectedNotes(): LegacyNote[] {
  const ids = new Set(RootStore.Get(QuenzoStore).curMultiSelectIds)
  return listedNotes().filter(({ id }) => ids.has(id))
}

/** The user's notes in the list on screen that the service has, also those whose cards are not mounted. */
function listedNotes(): LegacyNote[] {
  const userId = RootStore.Get(UserStore).id
  const notes = [...document.querySelectorAll('[data-card-field]')].flatMap(notesIn)
  const own = notes.filter((note) => !note.isOffline && !isForeignNote(note, userId))
  return [...new Map(own.map((note) => [note.id, note])).values()]
}
