import { owned } from '../../transport/deviceOwner.ts'
import { StorageListState } from '../StorageListState.ts'
import { ComposerDraft } from './ComposerDraft.ts'

/** A file that was uploaded for a note which the service does not have yet. */
export interface DraftAttachment {
  name: string
  path: string
  type: string
  size: number
  attachmentId?: string
}

export interface EditDraft {
  /** The note's id. */
  id: string
  content: string
}

type NoteId = string | number | null | undefined

/** What people have begun to write, as the device keeps it. */
export function noteDrafts() {
  const createContentStorage = new ComposerDraft()
  const createAttachmentsStorage = new StorageListState<DraftAttachment>(owned('createModeAttachments'))
  const editContentStorage = new StorageListState<EditDraft>({ ...owned('editModeNotes'), debounceMs: 400 })
  /** Each with the id of the note that it belongs to. */
  const editAttachmentsStorage = new StorageListState<DraftAttachment & { id: string }>(
    owned('editModeAttachments'),
  )

  const getEditDraft = (id: NoteId) => editContentStorage.list.find((draft) => draft.id === String(id))

  const texts = [createContentStorage, editContentStorage]
  const files = [createAttachmentsStorage, editAttachmentsStorage]

  return {
    createContentStorage,
    createAttachmentsStorage,
    editContentStorage,
    editAttachmentsStorage,
    getEditDraft,

    saveEditDraft(id: string | number, content: string) {
      const draft = getEditDraft(id)
      if (!draft) return editContentStorage.push({ id: String(id), content })
      draft.content = content
      editContentStorage.save()
    },

    removeEditDraft(id: string | number) {
      editContentStorage.removeByFind((draft) => draft.id === String(id))
      editContentStorage.flush()
    },

    flushContentDrafts() {
      for (const stored of texts) stored.flush()
    },

    load() {
      for (const stored of [...texts, ...files]) stored.load()
    },

    /** The texts alone: files are not written again as easily. */
    clear() {
      createContentStorage.clear()
      editContentStorage.clearAll()
    },
  }
}
