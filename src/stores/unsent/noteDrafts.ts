import type { NoteType } from '../../contracts/notes/legacyNote.ts'
import { deviceStorage } from '../../platform/deviceStorage.ts'
import { hasLines } from '../../platform/hasLines.ts'
import { owned, ownedByWindow, removeOwned, windowsWith } from '../../transport/session/deviceOwner.ts'
import { StorageListState } from '../state/StorageListState.ts'
import { StorageState } from '../state/StorageState.ts'
import { messageDrafts, messagesOf } from './messageDrafts.ts'

/** An uploaded file of a note that is not saved yet. */
export interface DraftAttachment {
  name: string
  path: string
  type: string
  size: number
  attachmentId?: string
  /** Of a recording. Browsers can't tell its duration once the recorder is gone. */
  metadata?: Record<string, unknown>
  /** The stored text has contained it. People who delete it from there don't want it below the text. */
  wasInText?: boolean
  /** Its place among the files of its note. */
  place?: number
  /** The window in which it was added to an edited note. */
  window?: string
}

/** What an editor has. */
export interface DraftText {
  /** Markdown, in which all suggestions are accepted. */
  content: string
  /** The document of the editor as JSON, while it has suggestions that nobody has accepted or rejected. */
  suggested?: string
}

export interface NewDraft extends DraftText {
  /** Older clients stored none. */
  type?: NoteType
}

export interface EditDraft extends DraftText {
  /** That of the note, or its own if the draft was set aside for a newer text of the note. */
  id: string
  /** The id of the note that a draft was set aside for. */
  noteId?: string
  /** The note's text when the draft began. Older clients stored none. */
  base?: string
  /** The window that has written it. */
  window?: string
}

export interface EditAttachment extends DraftAttachment {
  /** That of the draft. */
  id: string
  /** Older clients stored none. */
  noteId?: string
}

const exampleFile = { name: '', path: '', type: '' }

type NoteId = string | number | null | undefined

/** The text and the files of the next note, as a window has stored them. */
export const composerDraft = (window?: string) => ({
  text: new StorageState<NewDraft>({
    ...ownedByWindow('createModeNote', window),
    default: { content: '' },
    debounceMs: 400,
  }),
  files: new StorageListState<DraftAttachment>({
    ...ownedByWindow('createModeAttachments', window),
    example: exampleFile,
  }),
})

function createNoteDrafts() {
  const { text: createContentStorage, files: createAttachmentsStorage } = composerDraft()
  const editContentStorage = new StorageListState<EditDraft>({
    ...owned('editModeNotes'),
    debounceMs: 400,
    example: { id: '', content: '' },
  })
  const editAttachmentsStorage = new StorageListState<EditAttachment>({
    ...owned('editModeAttachments'),
    example: { id: '', ...exampleFile },
  })

  const getEditDraft = (id: NoteId) => editContentStorage.list.find((draft) => draft.id === String(id))

  /** Comments, questions and other forms of this window and others. */
  const messages = () =>
    [messageDrafts, ...windowsWith('messageDrafts').map((id) => messagesOf(id))].flatMap(({ list }) => list)

  /** What this window and others have written, apart from changes of notes. */
  const newTexts = () => {
    const drafts = [
      createContentStorage,
      ...windowsWith('createModeNote').map((id) => composerDraft(id).text),
    ]
    const notes = drafts.filter(({ value }) => value.content || value.suggested)
    // A composer also names those of its questions that may not have arrived.
    const asked = messages().flatMap(({ content, questions = [] }) => [
      ...questions.filter((question) => !hasLines(content, question.content)),
      { content },
    ])
    return new Set([
      ...notes.map(({ value }) => value.content),
      ...asked.map(({ content }) => content).filter((content) => content.trim()),
    ])
  }

  const texts = [createContentStorage, editContentStorage, messageDrafts]
  const files = [createAttachmentsStorage, editAttachmentsStorage]

  return {
    createContentStorage,
    createAttachmentsStorage,
    editContentStorage,
    editAttachmentsStorage,
    getEditDraft,
    newTexts,

    saveEditDraft(id: string | number, content: string, origin?: Omit<EditDraft, 'id' | 'content'>) {
      const draft = getEditDraft(id)
      if (!draft) return editContentStorage.push({ id: String(id), content, ...origin })
      Object.assign(draft, { content, ...origin })
      editContentStorage.save()
    },

    removeEditDraft(id: string | number) {
      editContentStorage.removeByFind((draft) => draft.id === String(id))
      editContentStorage.flush()
    },

    /** Files are stored at once, but the device may have refused them. */
    flushContentDrafts() {
      for (const storage of [...texts, ...files]) storage.flush()
    },

    /** Whether `clear` would erase unsent words, those of other tabs included. */
    hasUnsentText(): boolean {
      for (const storage of texts) storage.flush()
      editContentStorage.refresh()
      return (
        newTexts().size > 0 ||
        editContentStorage.list.length > 0 ||
        messages().some(
          ({ questions = [], fields }) =>
            questions.length > 0 || fields?.request || fields?.blog || fields?.tool,
        )
      )
    },

    /** Whether closing the page would lose words, since the device does not store them. Observable. */
    hasUnstoredText(): boolean {
      const isNewLost = createContentStorage.isRefused && createContentStorage.value.content !== ''
      return (
        isNewLost ||
        [editContentStorage, messageDrafts].some((texts) => texts.isRefused && texts.list.length > 0)
      )
    },

    /** Whether signing out in another window has erased the changes of notes that this one still shows. */
    areEditsErased(): boolean {
      editContentStorage.flush()
      const isStored = deviceStorage.get(owned('editModeNotes').storageKey()) !== null
      return editContentStorage.list.length > 0 && !isStored && !editContentStorage.isRefused
    },

    /** Without losing changes that are not stored yet. */
    load() {
      for (const storage of [...texts, ...files]) {
        storage.flush()
        if (!storage.dirty) storage.load()
      }
    },

    /** Clears the texts of all windows. Attachments are harder to replace. */
    clear() {
      for (const storage of texts) storage.clear()
      for (const key of ['createModeNote', 'editModeNotes', 'messageDrafts'] as const) removeOwned(key)
    },
  }
}

/** Stores the new places of files that people have moved. */
export function placeFiles(moved: readonly Pick<DraftAttachment, 'attachmentId' | 'place'>[]) {
  const places = new Map(
    moved.flatMap(({ attachmentId, place }) => (attachmentId ? [[attachmentId, place]] : [])),
  )
  for (const storage of [noteDrafts.createAttachmentsStorage, noteDrafts.editAttachmentsStorage]) {
    for (const file of storage.list) file.place = places.get(file.attachmentId ?? '') ?? file.place
    storage.save()
  }
}

/**
 * Marks those of the embedded files that a text contains. That is stored first: after a crash in between, they would pass for
 * deleted.
 */
export function markFilesInText(content: string, embedded: readonly string[]) {
  for (const storage of [noteDrafts.createAttachmentsStorage, noteDrafts.editAttachmentsStorage]) {
    const added = storage.list.filter(
      ({ wasInText, path }) => !wasInText && embedded.includes(path) && content.includes(path),
    )
    if (added.length === 0) continue
    noteDrafts.flushContentDrafts()
    for (const file of added) file.wasInText = true
    storage.save()
  }
}

/** Joins lists of attachments. A duplicate keeps its first position and its last name. */
export function mergeAttachments(...lists: readonly (readonly DraftAttachment[])[]): DraftAttachment[] {
  const files = new Map<string, DraftAttachment>()
  for (const file of lists.flat()) files.set(file.attachmentId ?? file.path, file)
  return [...files.values()]
}

/** Unsaved texts and attachments, stored on the device. `loadDrafts` loads them once the user is known. */
export const noteDrafts = createNoteDrafts()
