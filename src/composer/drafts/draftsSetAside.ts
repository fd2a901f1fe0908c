import { randomUuid } from '../../platform/randomUuid.ts'
import { isOpenElsewhere, windowId } from '../../platform/windowLock.ts'
import {
  type DraftAttachment,
  type EditAttachment,
  noteDrafts,
  type EditDraft as StoredDraft,
} from '../../stores/unsent/noteDrafts.ts'

/** Drafts of a note beside the one that is edited: set aside for its newer text, or left by a closed window. Observable. */
export const draftsSetAside = (noteId: string, editedId = noteId): StoredDraft[] =>
  noteDrafts.editContentStorage.list.filter(
    ({ id, window, ...draft }) =>
      (draft.noteId ?? id) === noteId && id !== editedId && !isOpenElsewhere(window),
  )

/**
 * The id for the draft of an edit. If the note is being edited in another window too, both have drafts of their own, and this
 * one goes on with its own once the other is closed.
 */
export function draftIdFor(noteId: string): string {
  const ownId = `${noteId} ${windowId}`
  const hasOwn = noteDrafts.getEditDraft(ownId) !== undefined
  return hasOwn || isOpenElsewhere(noteDrafts.getEditDraft(noteId)?.window) ? ownId : noteId
}

/** What the next edit of a note in this window goes on with. */
export const currentDraft = (noteId: string): StoredDraft | undefined =>
  noteDrafts.getEditDraft(draftIdFor(noteId))

/** Whether a file was added to a note under the id of a draft without words. Only the note itself can offer it again. */
export const isWithoutWords = ({ id, noteId = id, window }: EditAttachment, note: string): boolean =>
  noteId === note && !noteDrafts.getEditDraft(id) && !isOpenElsewhere(window)

/** Stores a draft under an id of its own, which it returns, so that the note can be opened without it. */
export function setDraftAside(draftId: string, noteId: string): string {
  const id = randomUuid()
  // Files without a text stay with the note: nothing would offer them again.
  if (noteDrafts.getEditDraft(draftId)) changeDraft(draftId, { id, noteId })
  return id
}

/** Makes a draft that was set aside the current one of its note, as a change of the text `base`. */
export function takeUpDraft({ id, noteId = id, content }: StoredDraft, base: string) {
  const draftId = draftIdFor(noteId)
  const owner = draftId === noteId ? undefined : noteId
  changeDraft(id, { id: draftId, noteId: owner, content, base, window: windowId })
}

/** Another window that has only added files to the note keeps them. */
export function discardDraft(id: string, isKept: (file: DraftAttachment) => boolean = () => false) {
  noteDrafts.removeEditDraft(id)
  const { editAttachmentsStorage: files } = noteDrafts
  files.save(files.list.filter((file) => file.id !== id || isOpenElsewhere(file.window) || isKept(file)))
}

function changeDraft(id: string, change: Partial<StoredDraft> & { id: string }) {
  const { editContentStorage: texts, editAttachmentsStorage: files } = noteDrafts
  texts.save(texts.list.map((draft) => (draft.id === id ? { ...draft, ...change } : draft)))
  texts.flush()
  files.save(files.list.map((file) => (file.id === id ? { ...file, id: change.id } : file)))
}
