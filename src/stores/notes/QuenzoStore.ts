import { makeObservable, observable, reaction, when } from 'mobx'
import { type LegacyNote, NoteType } from '../../contracts/notes/legacyNote.ts'
import { askBeforeUnload } from '../../platform/askBeforeUnload.ts'
import { translations } from '../../texts/translations.ts'
import { event, onTagsRefresh } from '../../transport/event.ts'
import { pageUser } from '../../transport/session/deviceOwner.ts'
import type { RouterItem } from '../frame/navigationItems.ts'
import { type LegacyPublication, type LegacyShare, legacyNotes } from '../legacyApi/legacyNotes.ts'
import { removed } from '../legacyApi/removed.ts'
import { RootStore } from '../RootStore.ts'
import { online } from '../state/online.ts'
import { PromisePageState } from '../state/PromisePageState.ts'
import { PromiseState } from '../state/PromiseState.ts'
import { fetchTagList } from '../tags/fetchTagList.ts'
import { ToastPlugin } from '../toasts/Toast.ts'
import { noteDrafts } from '../unsent/noteDrafts.ts'
import type { OfflineNote } from '../unsent/offlineNote.ts'
import { createOfflineNotes } from '../unsent/offlineNotes.ts'
import { returnedNotes } from '../unsent/returnedNotes.ts'
import { type NoteToSave, saveOrQueueNote } from '../unsent/saveOrQueueNote.ts'
import { waitingFiles } from '../unsent/waitingFiles.ts'
import { isAiOn, userSettings } from '../user/userSettings.ts'
import {
  createPagedNoteLists,
  defaultNoteListFilter,
  type ListedNote,
  matchesOfflineFilter,
  type NotePageQuery,
} from './pagedNoteLists.ts'
import { archiveTaskName, fetchServerTasks, type ServerTask, switchArchiveTask } from './serverTasks.ts'

/** Drafts, offline notes, and the note lists of screens that do not use the query cache. */
export class QuenzoStore {
  readonly sid = 'QuenzoStore'

  /** The composer's current text. */
  noteContent = ''
  searchText = ''
  /** False while an existing note is edited. */
  isCreateMode = true
  /** While a dialog has the composer of new notes, the page must not have one for the same draft. */
  isNewNoteInDialog = false
  /** The note that a menu, a dialog or an editor acts on. */
  curSelectedNote: LegacyNote | null = null
  curMultiSelectIds: string[] = []
  isMultiSelectMode = false
  /** While the rest of the list loads, its notes join the selection. */
  isSelectingAll = false
  fullscreenEditorNoteId: string | null = null
  /** Incremented to make the feed refetch. */
  forceQuery = 0
  /** Incremented whenever notes have changed. */
  updateTicker = 0
  /** The current navigation item while a tag is selected. */
  allTagRouter: RouterItem = { title: 'total', href: '/all', icon: '' }
  /** The type of new notes. */
  noteTypeDefault: NoteType = NoteType.QUENZO

  readonly createContentStorage = noteDrafts.createContentStorage
  readonly createAttachmentsStorage = noteDrafts.createAttachmentsStorage
  readonly editContentStorage = noteDrafts.editContentStorage
  readonly editAttachmentsStorage = noteDrafts.editAttachmentsStorage
  readonly getEditDraft = noteDrafts.getEditDraft
  readonly saveEditDraft = noteDrafts.saveEditDraft
  readonly removeEditDraft = noteDrafts.removeEditDraft
  readonly flushContentDrafts = noteDrafts.flushContentDrafts
  readonly clear = noteDrafts.clear

  readonly #offline = createOfflineNotes()
  readonly offlineNoteStorage = this.#offline.offlineNoteStorage
  readonly takeBackOfflineNote = this.#offline.takeBackOfflineNote
  readonly discardOfflineNote = this.#offline.discardOfflineNote
  readonly queueOfflineNote = this.#offline.queueOfflineNote
  readonly syncOfflineNotes = this.#offline.syncOfflineNotes

  /** `call` is skipped while another save is running: use `enqueue` for changes that must not be lost. */
  readonly upsertNote = new PromiseState({
    function: (note: NoteToSave) => saveOrQueueNote(note, (unsent) => this.queueOfflineNote(unsent)),
    eventKey: 'upsertNote',
  })
  readonly shareNote = new PromiseState({
    function: async (share: LegacyShare) => {
      const shared = await legacyNotes.shareNote.mutate(share)
      RootStore.Get(ToastPlugin).success(translations.t('operation-success'))
      return shared
    },
  })
  readonly setProfilePublication = new PromiseState({
    function: (publication: LegacyPublication) => legacyNotes.setProfilePublication.mutate(publication),
    // The caller answers some refusals with a question.
    autoAlert: false,
  })
  /** Loads by itself: a message about each failure would come every half minute while the service is out of reach. */
  readonly tagList = new PromiseState({ function: fetchTagList, autoAlert: false })
  /** The user's settings. */
  readonly config = userSettings
  readonly task = new PromiseState({ function: fetchServerTasks })
  readonly updateArchiveTask = new PromiseState({
    function: async (isOn: boolean) => {
      await switchArchiveTask(isOn)
      await this.task.call()
    },
  })

  constructor() {
    makeObservable(this, {
      noteContent: observable,
      searchText: observable,
      isCreateMode: observable,
      isNewNoteInDialog: observable,
      curSelectedNote: observable,
      curMultiSelectIds: observable,
      isMultiSelectMode: observable,
      isSelectingAll: observable,
      fullscreenEditorNoteId: observable,
      forceQuery: observable,
      updateTicker: observable,
      allTagRouter: observable,
      noteListFilterConfig: observable,
      noteTypeDefault: observable,
    })
    // Only signing out clears the drafts: an expired session may interrupt the user in mid-sentence.
    event.on('user:token', (data) => {
      if (data) return
      this.clear()
      returnedNotes.clear()
      void waitingFiles.clear()
    })
    event.on('notes:reload', () => {
      this.forceQuery += 1
    })
    onTagsRefresh(() => {
      this.updateTicker += 1
    })
    reaction(noteDrafts.hasUnstoredText, askBeforeUnload)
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
    return isAiOn()
  }

  get ArchiveTask(): ServerTask | undefined {
    return this.task.value?.find(({ name }) => name === archiveTaskName)
  }

  onMultiSelectNote(id: string) {
    this.isSelectingAll = false
    const selected = this.curMultiSelectIds
    this.curMultiSelectIds = selected.includes(id)
      ? selected.filter((other) => other !== id)
      : [...selected, id]
    if (this.curMultiSelectIds.length === 0) this.isMultiSelectMode = false
  }

  /** Ends the selection of notes that have left the list: another device has deleted them, and nothing can change them. */
  keepSelected(listed: readonly { id: string }[]) {
    const ids = new Set(listed.map(({ id }) => id))
    const kept = this.curMultiSelectIds.filter((id) => ids.has(id))
    if (kept.length === this.curMultiSelectIds.length) return
    this.curMultiSelectIds = kept
    if (kept.length === 0) this.onMultiSelectRest()
  }

  onMultiSelectRest() {
    this.isMultiSelectMode = false
    this.isSelectingAll = false
    this.curMultiSelectIds = []
  }

  /** Sends what the user had not sent. The storage keys depend on the user. */
  #start() {
    this.offlineNoteStorage.load()
    reaction(
      () => online.value,
      () => void this.syncOfflineNotes(),
      { fireImmediately: true },
    )
  }

  // Nothing in the client uses what follows. The names are promised to code outside of this repository.

  noteListFilterConfig = defaultNoteListFilter()
  readonly #lists = createPagedNoteLists((query) => this.getFilteredNotes(query))
  readonly quenzoList = this.#lists.quenzoList
  readonly noteOnlyList = this.#lists.noteOnlyList
  readonly todoList = this.#lists.todoList
  readonly archivedList = this.#lists.archivedList
  readonly trashList = this.#lists.trashList
  readonly noteList = this.#lists.noteList
  readonly referenceSearchList = new PromisePageState<LegacyNote, { searchText: string }>({
    function: ({ searchText }) => legacyNotes.list.mutate({ searchText }),
  })
  readonly noteDetail = new PromiseState({ function: legacyNotes.detail.mutate })
  readonly dailyReviewNoteList = new PromiseState({ function: legacyNotes.dailyReviewNoteList.query })
  readonly randomReviewNoteList = new PromiseState({
    function: ({ limit = 30 }: { limit?: number } = {}) => legacyNotes.randomNoteList.query({ limit }),
  })
  readonly userList = new PromiseState({ function: removed.query })
  readonly saveOfflineNote = this.#offline.saveOfflineNote
  readonly removeOfflineNote = this.#offline.removeOfflineNote

  async getFilteredNotes(query: NotePageQuery): Promise<ListedNote[]> {
    const { page, size, filterConfig, offlineFilter } = query
    const offline = () => this.offlineNotes.filter((note) => matchesOfflineFilter(note, offlineFilter))
    if (!this.isOnline) return offline().slice((page - 1) * size, page * size)
    await this.syncOfflineNotes()
    const { searchText } = this
    const filter = { ...this.noteListFilterConfig, ...filterConfig, searchText, page, size }
    const notes = await legacyNotes.list.mutate(filter)
    return [...offline(), ...notes.map((note) => ({ ...note, isExpand: false }))]
  }

  async updateTagFilter(tagId: number | null) {
    this.noteListFilterConfig.tagId = tagId
    this.noteListFilterConfig.type = -1
    await this.noteList.resetAndCall({})
  }
}
