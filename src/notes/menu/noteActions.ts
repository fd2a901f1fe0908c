import { type LegacyNote, NoteType } from '../../contracts/notes/legacyNote.ts'
import type { NoteToSave } from '../../stores/notes/NoteToSave.ts'
import { QuenzoStore } from '../../stores/notes/QuenzoStore.ts'
import { RootStore } from '../../stores/RootStore.ts'
import { saveChange } from '../card/saveChange.ts'
import { requestComments } from '../comments/commentRequest.ts'
import { notesIn } from '../slots/useCardField.ts'

/** Changes the selected note once the service has saved the change. */
async function changeSelected(changeOf: (note: LegacyNote) => Omit<NoteToSave, 'id'>) {
  const notes = RootStore.Get(QuenzoStore)
  const { curSelectedNote: note } = notes
  if (!note) return
  const saved = await saveChange({ ...changeOf(note), id: note.id })
  if (!saved || 'isOffline' in saved) return
  // Another note may have been selected meanwhile.
  if (notes.curSelectedNote === note) notes.curSelectedNote = saved
}

export const ConvertItemFunction = () =>
  changeSelected(({ type }) => ({ type: type === NoteType.NOTE ? NoteType.QUENZO : NoteType.NOTE }))

export const toggleNotePin = () => changeSelected(({ isTop }) => ({ isTop: !isTop }))

/** The change that archives a note, or brings it back from the archive or the trash. */
export const archiveChange = ({ isRecycle, isArchived }: Pick<LegacyNote, 'isRecycle' | 'isArchived'>) =>
  isRecycle ? { isRecycle: false, isArchived: false } : { isArchived: !isArchived }

export const toggleNoteArchive = () => changeSelected(archiveChange)

export function openNoteComments() {
  const noteId = RootStore.Get(QuenzoStore).curSelectedNote?.id
  if (noteId) requestComments(noteId)
}

export function startMultiSelect() {
  const store = RootStore.Get(QuenzoStore)
  const id = store.curSelectedNote?.id
  if (!id) return
  store.isMultiSelectMode = true
  if (!store.curMultiSelectIds.includes(id)) store.onMultiSelectNote(id)
}

/** Selects all notes that the list on screen has loaded. */
export function selectAllNotes() {
  const store = RootStore.Get(QuenzoStore)
  const fields = [...document.querySelectorAll('.feed-content [data-card-field]')]
  store.isMultiSelectMode = true
  store.curMultiSelectIds = [...new Set(fields.flatMap(notesIn).map(({ id }) => id))]
}
