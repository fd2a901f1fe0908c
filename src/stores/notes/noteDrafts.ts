import { deviceStorage, safeParse } from '../../platform/deviceStorage.ts'
import { hasWindowLocks, isOwnWindow, windowId } from '../../platform/windowLock.ts'
import { owned } from '../../transport/session/deviceOwner.ts'
import { StorageListState } from '../state/StorageListState.ts'
import { StorageState } from '../state/StorageState.ts'
import { messageDrafts } from './messageDrafts.ts'

/** An uploaded file of a note that is not saved yet. */
export interface DraftAttachment {
  name: string
  path: string
  type: string
  size: number
  attachmentId?: string
  /** Of a recording. Browsers can't tell its duration once the recorder is gone. */
  metadata?: Record<string, unknown>
  /** The window whose composer has the file. Older clients stored none. */
  window?: string
}

export interface EditDraft {
  /** That of the note, or its own if the draft was set aside for a newer text of the note. */
  id: string
  /** The id of the note that a draft was set aside for. */
  noteId?: string
  content: string
  /** The note's text when the draft began. Older clients stored none. */
  base?: string
  /** The window that has written it. */
  window?: string
}

const exampleFile = { name: '', path: '', type: '' }

type NoteId = string | number | null | undefined

function createNoteDrafts() {
  const createContentStorage = new ComposerDraft()
  const createAttachmentsStorage = new ComposerFiles({
    ...owned('createModeAttachments'),
    example: exampleFile,
  })
  const editContentStorage = new StorageListState<EditDraft>({
    ...owned('editModeNotes'),
    debounceMs: 400,
    example: { id: '', content: '' },
  })
  /** `id` is that of the note. */
  const editAttachmentsStorage = new StorageListState<DraftAttachment & { id: string }>({
    ...owned('editModeAttachments'),
    example: { id: '', ...exampleFile },
  })

  const getEditDraft = (id: NoteId) => editContentStorage.list.find((draft) => draft.id === String(id))

  const texts = [createContentStorage, editContentStorage, messageDrafts]
  const files = [createAttachmentsStorage, editAttachmentsStorage]

  return {
    createContentStorage,
    createAttachmentsStorage,
    editContentStorage,
    editAttachmentsStorage,
    getEditDraft,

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

    flushContentDrafts() {
      for (const storage of texts) storage.flush()
    },

    /** Whether `clear` would erase unsent words, those of other tabs included. */
    hasUnsentText(): boolean {
      createContentStorage.flush()
      editContentStorage.refresh()
      messageDrafts.flush()
      const hasMessages = messageDrafts
        .readAll()
        .some(
          ({ content, questions = [], fields }) =>
            content.trim() || questions.length > 0 || fields?.request || fields?.blog,
        )
      return createContentStorage.hasText() || editContentStorage.list.length > 0 || hasMessages
    },

    /** Whether closing the page would lose words, since the device does not store them. Observable. */
    hasUnstoredText(): boolean {
      const isNewLost = createContentStorage.isRefused && createContentStorage.value.content !== ''
      return (
        isNewLost ||
        [editContentStorage, messageDrafts].some((texts) => texts.isRefused && texts.list.length > 0)
      )
    },

    load() {
      for (const storage of [...texts, ...files]) storage.load()
    },

    /** Clears the texts only: attachments are harder to replace. */
    clear() {
      createContentStorage.clear()
      editContentStorage.clearAll()
      messageDrafts.clearAll()
    },
  }
}

/** Joins lists of attachments. A duplicate keeps its first position and its last name. */
export function mergeAttachments(...lists: readonly (readonly DraftAttachment[])[]): DraftAttachment[] {
  const files = new Map<string, DraftAttachment>()
  for (const file of lists.flat()) files.set(file.attachmentId ?? file.path, file)
  return [...files.values()]
}

/**
 * The composer's text. Each open window has its own, which only it may overwrite: storage holds them all, and
 * `takeOverDrafts` gives those of closed windows to an open one.
 */
class ComposerDraft extends StorageState<{ content: string }> {
  /** The stored texts that this window has loaded. They are part of its own now. */
  #loaded = new Map<string, string>()

  constructor() {
    super({ ...owned('createModeNote'), default: { content: '' }, debounceMs: 400 })
    this.load()
    // Two windows that write at the same moment overwrite each other. Signing out removes the key, and the words must not return.
    window.addEventListener('storage', ({ key, newValue }) => {
      const isLost = hasWindowLocks && this.value.content && !this.stored.has(windowId)
      if (key === this.storageKey && newValue && isLost) this.save()
    })
  }

  override load() {
    const texts = [...this.stored].filter(([id]) => isOwnWindow(id))
    // The base constructor also calls this, before private fields exist.
    if (#loaded in this) this.#loaded = new Map(texts)
    this.value = { content: texts.map(([, text]) => text).join('\n\n') }
    return this.value
  }

  /** Whether this or another window has unsent words. */
  hasText(): boolean {
    return this.value.content !== '' || this.stored.size > 0
  }

  otherWindows = () => [...this.stored.keys()].filter((id) => !isOwnWindow(id))

  /** Returns the text of a closed window, which the next write removes there. Add it to this one's at once. */
  takeFrom(id: string): string {
    const text = this.stored.get(id) ?? ''
    if (text) this.#loaded.set(id, text)
    return text
  }

  protected override write() {
    const pages = this.stored
    for (const [id, text] of this.#loaded) if (pages.get(id) === text) pages.delete(id)
    const { content } = this.value
    if (content) pages.set(windowId, content)
    else pages.delete(windowId)
    const all = { content: [...pages.values()].join('\n\n'), pages: Object.fromEntries(pages) }
    const isStored = deviceStorage.set(
      this.storageKey,
      JSON.stringify(pages.size > 0 ? all : { content: '' }),
    )
    // Their windows may be open again, and write the same words once more.
    if (isStored) this.#loaded.clear()
    return isStored
  }

  private get stored() {
    return readTabTexts(deviceStorage.get(this.storageKey))
  }
}

/** The uploaded files of the composer. Those of other windows stay theirs, as with its text. */
class ComposerFiles extends StorageListState<DraftAttachment> {
  override save(list?: DraftAttachment[]) {
    super.save(list?.map((file) => ({ ...file, window: windowId })))
  }

  otherWindows = () => this.readStored().flatMap(({ window }) => (isOwnWindow(window) ? [] : (window ?? [])))

  /** Returns the files of a closed window. Saving them makes them this one's. */
  filesOf = (id: string) => this.readStored().filter(({ window }) => window === id)

  protected override isLoaded({ window }: DraftAttachment) {
    return isOwnWindow(window)
  }
}

/** Returns the stored texts by tab id. Drafts of older clients have an empty id. */
function readTabTexts(stored: string | null): Map<string, string> {
  const { content, pages } = safeParse(stored ?? '') ?? {}
  const texts = new Map<string, string>()
  for (const [tab, text] of Object.entries<unknown>(pages ?? { '': content })) {
    if (typeof text === 'string' && text) texts.set(tab, text)
  }
  return texts
}

/** Unsaved texts and attachments, stored on the device. The `QuenzoStore` loads them once it knows the user. */
export const noteDrafts = createNoteDrafts()
