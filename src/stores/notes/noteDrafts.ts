import { deviceStorage } from '../../platform/deviceStorage.ts'
import { randomUuid } from '../../platform/randomUuid.ts'
import { safeParse } from '../../platform/safeParse.ts'
import { owned } from '../../transport/deviceOwner.ts'
import { StorageListState } from '../StorageListState.ts'
import { StorageState } from '../StorageState.ts'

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

type WordsByPage = Map<string, string>

/** What each page has written. Older drafts are nobody's. */
function readPages(stored: string | null): WordsByPage {
  const { content, pages } = safeParse(stored ?? '') ?? {}
  const words = new Map<string, string>()
  for (const [page, text] of Object.entries<unknown>(pages ?? { '': content })) {
    if (typeof text === 'string' && text) words.set(page, text)
  }
  return words
}

/**
 * The text of the composer. Pages that are open side by side write one each, and all of them may be closed at once: the
 * device has the words of every page, one after the other, and a page changes its own alone.
 */
class ComposerDraft extends StorageState<{ content: string }> {
  readonly #page = randomUuid()
  /** The words that this page began with. They are its own now. */
  #taken = readPages(deviceStorage.get(this.place))

  constructor() {
    super({ ...owned('createModeNote'), default: { content: '' }, debounceMs: 400 })
  }

  override load() {
    // Also called by the constructor above, which comes before this class has anything.
    if (#taken in this) this.#taken = readPages(deviceStorage.get(this.place))
    const { content } = super.load()
    this.value = { content }
    return this.value
  }

  protected override store() {
    const pages = readPages(deviceStorage.get(this.place))
    for (const [page, words] of this.#taken) if (pages.get(page) === words) pages.delete(page)
    const { content } = this.value
    if (content) pages.set(this.#page, content)
    else pages.delete(this.#page)
    const all = { content: [...pages.values()].join('\n\n'), pages: Object.fromEntries(pages) }
    return deviceStorage.set(this.place, JSON.stringify(pages.size > 0 ? all : { content: '' }))
  }
}
