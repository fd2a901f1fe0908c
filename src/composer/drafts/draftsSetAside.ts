import { randomUuid } from '../../platform/randomUuid.ts'
import { noteDrafts, type EditDraft as StoredDraft } from '../../stores/notes/noteDrafts.ts'

/** The drafts of a note that were set aside for its newer text. Observable. */
export const draftsSetAside = (noteId: string): StoredDraft[] =>
  noteDrafts.editContentStorage.list.filter((draft) => draft.noteId === noteId)

/** Stores the draft of a note under an id of its own, which it returns, so that the note can be opened without it. */
export function setDraftAside(noteId: string): string {
  const id = randomUuid()
  changeDraft(noteId, { id, noteId })
  return id
}

/** Makes a draft that was set aside the current one of its note, as a change of the text `base`. */
export const takeUpDraft = ({ id, noteId = id }: StoredDraft, base: string) =>
  changeDraft(id, { id: noteId, noteId: undefined, base })

export function discardDraft(id: string) {
  noteDrafts.removeEditDraft(id)
  const { editAttachmentsStorage: files } = noteDrafts
  files.save(files.list.filter((file) => file.id !== id))
}

function changeDraft(id: string, change: Partial<StoredDraft> & { id: string }) {
  const { editContentStorage: texts, editAttachmentsStorage: files } = noteDrafts
  texts.save(texts.list.map((draft) => (draft.id === id ? { ...draft, ...change } : draft)))
  texts.flush()
  files.save(files.list.map((file) => (file.id === id ? { ...file, id: change.id } : file)))
}
