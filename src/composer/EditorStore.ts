import { makeObservable, observable, observableRef } from 'mobx'
import { isStored, toDraftAttachment } from '../attachments/uploads/uploadedFile.ts'
import type { NoteType } from '../contracts/notes/legacyNote.ts'
import type { OnChange } from '../editor/writing/saving/useDebouncedChange.ts'
import { mediaQuery, touchScreen } from '../platform/useMediaQuery.ts'
import { RootStore } from '../stores/RootStore.ts'
import { ToastPlugin } from '../stores/toasts/Toast.ts'
import { mergeAttachments, type NewDraft, noteDrafts } from '../stores/unsent/noteDrafts.ts'
import { translations } from '../texts/translations.ts'
import { event } from '../transport/event.ts'
import { acceptSuggestions } from './acceptSuggestions.ts'
import { ComposerFiles, type ComposerMode } from './ComposerFiles.ts'
import { hasVisibleText } from './hasVisibleText.ts'
import { type ComposerSendRequest, sendEdited, sendNew, type WrittenNote } from './sendNote.ts'

/** The marks of a list alone, which no reader would take for a note. */
const emptyListItems = /^\s*(?:(?:[-*+]|\d{1,9}[.)])(?: \[[ x]\])?(?=[\s\u200B]|$)[\s\u200B]*)+$/

const isTouch = mediaQuery(touchScreen)

/** The state of a composer: the attributes of its note, its text and sending. `ComposerFiles` has its files. */
export class EditorStore extends ComposerFiles {
  references: string[] = []
  noteType: NoteType | undefined = undefined
  isFullscreen = false
  /** The text is read-only until the service has responded. */
  isLocked = false
  /** Sending waits for the uploads of embedded files. */
  isWaiting = false
  onSend: (request: ComposerSendRequest) => Promise<unknown> = async () => {}
  onOptimisticCommit: ((type?: NoteType) => void) | null = null
  onNotSent: ((error: unknown) => void) | null = null

  constructor(mode: ComposerMode, noteId = '') {
    super(mode, noteId)
    makeObservable(this, {
      references: observableRef,
      noteType: observable,
      isFullscreen: observable,
      isLocked: observable,
      isWaiting: observable,
    })
  }

  get canSend(): boolean {
    const text = this.editorAdapter?.getValue() ?? ''
    const hasFiles = this.filesWith(text).length > 0 || this.isEmbedding
    return this.areFilesReady(text) && (hasFiles || (hasVisibleText(text) && !emptyListItems.test(text)))
  }

  insertMarkdown(text: string) {
    const { editorAdapter } = this
    if (!editorAdapter) return
    editorAdapter.insertValue(text)
    this.reportText()
    editorAdapter.focus()
  }

  insertAnswer(markdown: string) {
    const { editorAdapter } = this
    if (!editorAdapter) return
    editorAdapter.insertAnswer(markdown)
    this.reportText()
  }

  /** Receives the debounced text, and a last time when the editor unmounts or the page is hidden. */
  handleChange(...text: Parameters<OnChange>) {
    this.onChange?.(...text)
    const isLast = !this.editorAdapter || document.visibilityState === 'hidden'
    if (isLast) noteDrafts.flushContentDrafts()
  }

  clearEditor() {
    this.editorAdapter?.setValue('')
    this.onChange?.('')
    this.files = []
    this.references = []
    // People write on after a click on the button, which gets no focus in Safari. A finger would open the keyboard.
    if (document.activeElement?.matches('body, [data-editor-send-button]') && !isTouch.matches()) this.focus()
  }

  /** Inserts a note that could not be sent before the text written since. */
  restoreNote({ content, suggested, type, files, references }: WrittenNote & NewDraft) {
    this.editorAdapter?.prependValue({ content, suggested })
    this.reportText()
    this.files = [...files, ...this.files]
    this.references = [...new Set([...references, ...this.references])]
    const { createContentStorage, createAttachmentsStorage } = noteDrafts
    const draft = createContentStorage.value
    // A photo alone must not make a long note a short one.
    createContentStorage.save({ ...draft, type: content ? (type ?? draft.type) : (draft.type ?? type) })
    const drafts = files.filter(isStored).map(toDraftAttachment)
    createAttachmentsStorage.save(mergeAttachments(drafts, createAttachmentsStorage.list))
  }

  setFullscreen(isFullscreen: boolean) {
    this.isFullscreen = isFullscreen
  }

  /** Sends the note. Never rejects, since failures are shown as toasts. */
  async handleSend() {
    if (this.isLocked || this.isWaiting) return
    const obstacle = this.editorAdapter?.settleAi()
    if (obstacle) {
      RootStore.Get(ToastPlugin).error(translations.t(obstacle))
      return
    }
    if (!this.canSend && !this.repeatUploads()) {
      RootStore.Get(ToastPlugin).error(translations.t('files-wait-for-connection'))
      return
    }
    if (!this.canSend || !(await acceptSuggestions(this.editorAdapter))) return
    const isEdit = this.mode === 'edit'
    if (isEdit) this.isLocked = true
    try {
      const isComplete = await this.#waitForEmbedding()
      const isMissingFiles = this.editorAdapter?.takeFailedUploads()
      if (isComplete && isMissingFiles) {
        RootStore.Get(ToastPlugin).error(translations.t('remove-failed-files'))
      } else if (isComplete && (this.canSend || !this.editorAdapter)) await this.#send()
    } catch (error) {
      console.error('Failed to send content:', error)
    }
    if (!isEdit) return
    this.isLocked = false
    this.editorAdapter?.returnFocus()
  }

  /** Returns false if the note has to stay. */
  async #waitForEmbedding(): Promise<boolean> {
    const { editorAdapter } = this
    if (!this.isEmbedding || !editorAdapter) return true
    this.isWaiting = true
    const wait = new AbortController()
    // People who write on mean the next note, whose first words would leave with this one.
    const isComplete = await Promise.race([this.endEmbedding(), editorAdapter.nextInput(wait.signal)])
    wait.abort()
    this.isWaiting = false
    if (isComplete === undefined) RootStore.Get(ToastPlugin).error(translations.t('note-not-sent'))
    return isComplete ?? false
  }

  async #send() {
    const { editorAdapter } = this
    if (!editorAdapter) {
      // Unmounted during an upload. The draft has the text, which an empty note would replace.
      RootStore.Get(ToastPlugin).error(translations.t('kept-as-draft'))
      return
    }
    for (const file of this.files) this.insertTranscript(file)
    const { references } = this
    const content = editorAdapter.getValue()
    const files = this.filesWith(content)
    const note: WrittenNote = { content, files, references }
    const submitted = this.submitFiles(files)
    try {
      await (this.mode === 'create' ? sendNew(this, note) : sendEdited(this, note))
      event.emit('editor:setFullScreen', false)
      submitted.isSent()
    } catch (error) {
      submitted.isReturned()
      throw error
    }
  }
}
