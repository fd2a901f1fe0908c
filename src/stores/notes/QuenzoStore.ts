import { makeObservable, observable, reaction, when } from 'mobx'
import { type LegacyNote, NoteType } from '../../contracts/legacyNote.ts'
import { translations } from '../../texts/translations.ts'
import { pageUser } from '../../transport/deviceOwner.ts'
import { event } from '../../transport/event.ts'
import type { RouterItem } from '../frame/navigationItems.ts'
import { LegacyApi } from '../legacyApi/LegacyApi.ts'
import type { LegacyPublication, LegacyShare } from '../legacyApi/legacyNotes.ts'
import { online } from '../online.ts'
import { PromisePageState } from '../PromisePageState.ts'
import { PromiseState } from '../PromiseState.ts'
import { RootStore } from '../RootStore.ts'
import { ToastPlugin } from '../Toast.ts'
import { fetchTagList } from '../tags/fetchTagList.ts'
import type { NoteToSave } from './NoteToSave.ts'
import { noteDrafts } from './noteDrafts.ts'
import { defaultNoteListFilter } from './noteListFilter.ts'
import { isListed, type ListedNote, type NotePageQuery, noteLists } from './noteLists.ts'
import { type OfflineNote, toOfflineNote } from './offlineNote.ts'
import { offlineNotes } from './offlineNotes.ts'
import { returnedNotes } from './returnedNotes.ts'
import { saveNote } from './saveNote.ts'
import { sentNotes } from './sentNotes.ts'
import { archiveTaskName, fetchServerTasks, type ServerTask } from './serverTasks.ts'

/** Notes as screens without the query cache know them, and everything that is being written. */
export class QuenzoStore {
  readonly sid = 'QuenzoStore'

  /** The composer's text as it is typed. */
  noteContent = ''
  searchText = ''
  /** False while the active editor changes an existing note. */
  isCreateMode = true
  /** The note that a menu, a dialog or an editor acts on. */
  curSelectedNote: LegacyNote | null = null
  curMultiSelectIds: string[] = []
  isMultiSelectMode = false
  fullscreenEditorNoteId: string | null = null
  /** Raised to make the feed ask again. */
  forceQuery = 0
  /** Raised whenever notes have changed. */
  updateTicker = 0
  /** The navigation's current item while a tag is chosen. */
  allTagRouter: RouterItem = { title: 'total', href: '/all', icon: '' }
  noteListFilterConfig = defaultNoteListFilter()
  /** What the composer writes. */
  noteTypeDefault: NoteType = NoteType.QUENZO

  readonly #drafts = noteDrafts()
  readonly createContentStorage = this.#drafts.createContentStorage
  readonly createAttachmentsStorage = this.#drafts.createAttachmentsStorage
  readonly editContentStorage = this.#drafts.editContentStorage
  readonly editAttachmentsStorage = this.#drafts.editAttachmentsStorage
  readonly getEditDraft = this.#drafts.getEditDraft
  readonly saveEditDraft = this.#drafts.saveEditDraft
  readonly removeEditDraft = this.#drafts.removeEditDraft
  readonly flushContentDrafts = this.#drafts.flushContentDrafts
  readonly clear = this.#drafts.clear

  readonly #returned = returnedNotes(this.#drafts)
  readonly takeReturned = this.#returned.takeReturned
  readonly giveBack = this.#returned.giveBack

  readonly #sent = sentNotes((note) => this.giveBack(note))
  readonly keepSent = this.#sent.keepSent
  readonly changeSent = this.#sent.changeSent
  readonly removeSent = this.#sent.removeSent
  readonly whileSending = this.#sent.whileSending

  readonly #offline = offlineNotes(() => this.#noteChange())
  readonly offlineNoteStorage = this.#offline.offlineNoteStorage
  readonly saveOfflineNote = this.#offline.saveOfflineNote
  readonly removeOfflineNote = this.#offline.removeOfflineNote
  readonly syncOfflineNotes = this.#offline.syncOfflineNotes

  readonly #lists = noteLists((query) => this.getFilteredNotes(query))
  readonly quenzoList = this.#lists.quenzoList
  readonly noteOnlyList = this.#lists.noteOnlyList
  readonly todoList = this.#lists.todoList
  readonly archivedList = this.#lists.archivedList
  readonly trashList = this.#lists.trashList
  readonly noteList = this.#lists.noteList
  readonly referenceSearchList = new PromisePageState<LegacyNote, { searchText: string }>({
    function: ({ searchText }) => LegacyApi.notes.list.mutate({ searchText }),
  })

  /** One save at a time; others are skipped. What must not be lost is saved with `callInTurn`. */
  readonly upsertNote = new PromiseState({
    function: async (note: NoteToSave) => {
      const saved = await saveNote(note, (unsent) => this.#keepOffline(unsent))
      if (note.refresh ?? true) this.#noteChange()
      return saved
    },
    eventKey: 'upsertNote',
  })
  readonly shareNote = new PromiseState({
    function: async (share: LegacyShare) => {
      const shared = await LegacyApi.notes.shareNote.mutate(share)
      RootStore.Get(ToastPlugin).success(translations.t('operation-success'))
      this.#noteChange()
      return shared
    },
  })
  readonly setProfilePublication = new PromiseState({
    function: async (publication: LegacyPublication) => {
      const note = await LegacyApi.notes.setProfilePublication.mutate(publication)
      this.#noteChange()
      return note
    },
  })
  readonly noteDetail = new PromiseState({ function: LegacyApi.notes.detail.mutate })
  readonly dailyReviewNoteList = new PromiseState({ function: LegacyApi.notes.dailyReviewNoteList.query })
  readonly randomReviewNoteList = new PromiseState({
    function: ({ limit = 30 }: { limit?: number } = {}) => LegacyApi.notes.randomNoteList.query({ limit }),
  })
  readonly userList = new PromiseState({ function: () => LegacyApi.users.list.query() })
  readonly tagList = new PromiseState({ function: fetchTagList })
  /** The user's settings. */
  readonly config = new PromiseState({ function: LegacyApi.config.list.query, loadingLock: false })
  readonly task = new PromiseState({ function: fetchServerTasks })
  readonly updateArchiveTask = new PromiseState({
    function: async (isOn: boolean) => {
      await LegacyApi.task.upsertTask.mutate({ type: isOn ? 'start' : 'stop', task: archiveTaskName })
      await this.task.call()
    },
  })

  constructor() {
    makeObservable(this, {
      noteContent: observable,
      searchText: observable,
      isCreateMode: observable,
      curSelectedNote: observable,
      curMultiSelectIds: observable,
      isMultiSelectMode: observable,
      fullscreenEditorNoteId: observable,
      forceQuery: observable,
      updateTicker: observable,
      allTagRouter: observable,
      noteListFilterConfig: observable,
      noteTypeDefault: observable,
    })
    // Only a user who signs out wants their texts gone. A session that ends by itself may end in mid-sentence.
    event.on('user:token', (data) => {
      if (!data) this.clear()
    })
    when(
      () => pageUser.get() !== '',
      () => this.#start(),
    )
  }

  get offlineNotes(): OfflineNote[] {
    return this.offlineNoteStorage.list
  }

  get isOnline(): boolean {
    return online.value
  }

  get showAi(): boolean {
    return this.config.value?.aiEnabled !== false
  }

  get ArchiveTask(): ServerTask | undefined {
    return this.task.value?.find(({ name }) => name === archiveTaskName)
  }

  async getFilteredNotes(query: NotePageQuery): Promise<ListedNote[]> {
    const { page, size, filterConfig, offlineFilter } = query
    const ofDevice = () => this.offlineNotes.filter((note) => isListed(note, offlineFilter))
    if (!this.isOnline) return ofDevice().slice((page - 1) * size, page * size)
    await this.syncOfflineNotes()
    const { searchText } = this
    const filter = { ...this.noteListFilterConfig, ...filterConfig, searchText, page, size }
    const notes = await LegacyApi.notes.list.mutate(filter)
    return [...ofDevice(), ...notes.map((note) => ({ ...note, isExpand: false }))]
  }

  onMultiSelectNote(id: string) {
    const selected = this.curMultiSelectIds
    this.curMultiSelectIds = selected.includes(id)
      ? selected.filter((other) => other !== id)
      : [...selected, id]
    if (this.curMultiSelectIds.length === 0) this.isMultiSelectMode = false
  }

  onMultiSelectRest() {
    this.isMultiSelectMode = false
    this.curMultiSelectIds = []
  }

  async updateTagFilter(tagId: number | null) {
    this.noteListFilterConfig.tagId = tagId
    this.noteListFilterConfig.type = -1
    await this.noteList.resetAndCall({})
  }

  #noteChange() {
    this.updateTicker += 1
  }

  #keepOffline(note: NoteToSave): OfflineNote {
    // Their times tell notes apart, also when one screen saves several at once.
    const last = this.offlineNotes.at(-1)?.id ?? 0
    const kept = toOfflineNote(note, Math.max(Date.now(), last + 1))
    this.saveOfflineNote(kept)
    return kept
  }

  /** The page knows its user: what they had not sent can be read, and sent. */
  #start() {
    this.#drafts.load()
    this.offlineNoteStorage.load()
    this.#sent.settleSent()
    reaction(
      () => online.value,
      () => void this.syncOfflineNotes(),
      { fireImmediately: true },
    )
  }
}
