import { makeObservable, observable, observableRef } from 'mobx'
import type { ComposerFile } from '../../attachments/ComposerFile.ts'
import { transcriptions } from '../../attachments/players/transcript/transcriptions.ts'
import {
  isStored,
  releasePreview,
  toDraftAttachment,
  uploadedFile,
} from '../../attachments/uploads/uploadedFile.ts'
import type { NoteType } from '../../contracts/legacyNote.ts'
import { mergeFiles } from '../../stores/notes/mergeFiles.ts'
import type { DraftAttachment } from '../../stores/notes/noteDrafts.ts'
import { QuenzoStore } from '../../stores/notes/QuenzoStore.ts'
import { RootStore } from '../../stores/RootStore.ts'
import { ToastPlugin } from '../../stores/Toast.ts'
import { translations } from '../../texts/translations.ts'
import type { ComposerSendRequest } from './ComposerSendRequest.ts'
import type { EditorAdapter } from './EditorAdapter.ts'
import { hasVisibleText } from './hasVisibleText.ts'
import { sendChanges, sendNew } from './sending/sendNote.ts'

export type ComposerMode = 'create' | 'edit'

export interface WrittenNote {
  /** Markdown. */
  content: string
  files: ComposerFile[]
  /** Ids of the notes that this one names. */
  references: string[]
}

/** One note that is being written: what hangs on it, what kind it is, and its way to the service. */
export class EditorStore {
  readonly mode: ComposerMode
  files: ComposerFile[] = []
  references: string[] = []
  noteType: NoteType | undefined = undefined
  isFullscreen = false
  /** Nothing may change the text before the service has answered. */
  isLocked = false
  /** A send waits for pictures that belong into the text. */
  isWaiting = false
  /** Where files go that people pick or drop: beside the text or into it. */
  uploadTarget: 'attachment' | 'content' = 'attachment'
  /** There while the editor is on the page. */
  editorAdapter: EditorAdapter | null = null
  onChange: ((markdown: string) => void) | null = null
  onSend: (request: ComposerSendRequest) => Promise<unknown> = async () => {}
  onOptimisticCommit: (() => void) | null = null
  /** Hears of each file that the service has stored. */
  onUpload: ((file: DraftAttachment) => void) | null = null
  /** The uploads of pictures that are not in the text yet. */
  readonly #embedding = new Set<Promise<unknown>>()

  constructor(mode: ComposerMode) {
    this.mode = mode
    makeObservable(this, {
      files: observableRef,
      references: observableRef,
      noteType: observable,
      isFullscreen: observable,
      isLocked: observable,
      isWaiting: observable,
    })
  }

  get canSend(): boolean {
    const areFilesReady = this.files.every((file) => file.uploadPromise.loading.value || isStored(file))
    return areFilesReady && (this.files.length > 0 || hasVisibleText(this.editorAdapter?.getValue()))
  }

  addFiles(sources: readonly File[]) {
    if (this.uploadTarget === 'content') void this.embedFiles(sources)
    else this.uploadFiles(sources)
  }

  uploadFiles(sources: readonly File[], { embedded = false } = {}): ComposerFile[] {
    const files = sources.map((source) => uploadedFile(source, { isEmbedded: embedded }))
    this.files = [...this.files, ...files]
    for (const file of files) file.uploadTask = this.#upload(file)
    return files
  }

  /** Uploads files and shows them in the text. One that fails is dropped: nobody could see or remove it. */
  async embedFiles(sources: readonly File[]) {
    const files = this.uploadFiles(sources, { embedded: true })
    const task = Promise.all(files.map(({ uploadTask }) => uploadTask)).then(() => {
      this.files = this.files.filter((file) => !files.includes(file) || isStored(file))
      this.editorAdapter?.insertFiles(files.filter(isStored))
    })
    this.#embedding.add(task)
    await task.finally(() => this.#embedding.delete(task))
  }

  removeFile(file: ComposerFile) {
    this.files = this.files.filter((other) => other !== file)
    releasePreview(file)
  }

  updateFileOrder(files: ComposerFile[]) {
    this.files = files
  }

  insertMarkdown(text: string) {
    const { editorAdapter } = this
    if (!editorAdapter) return
    editorAdapter.insertValue(text)
    this.onChange?.(editorAdapter.getValue())
    editorAdapter.focus()
  }

  /** Hears from the editor whenever its writer pauses, and a last time when the editor or the page goes away. */
  report(markdown: string) {
    this.onChange?.(markdown)
    const isLast = !this.editorAdapter || document.visibilityState === 'hidden'
    if (isLast) RootStore.Get(QuenzoStore).flushContentDrafts()
  }

  clearEditor() {
    this.editorAdapter?.setValue('')
    this.onChange?.('')
    this.files = []
    this.references = []
  }

  /** Puts a note that could not be sent before what was written since. */
  takeBack({ content, files, references }: WrittenNote) {
    this.editorAdapter?.prependValue(content)
    this.onChange?.(this.editorAdapter?.getValue() ?? content)
    this.files = [...files, ...this.files]
    this.references = [...new Set([...references, ...this.references])]
    const { createAttachmentsStorage } = RootStore.Get(QuenzoStore)
    const drafts = files.filter(isStored).map(toDraftAttachment)
    createAttachmentsStorage.save(mergeFiles(drafts, createAttachmentsStorage.list))
  }

  setFullscreen(isFullscreen: boolean) {
    this.isFullscreen = isFullscreen
  }

  focus() {
    this.editorAdapter?.focus()
  }

  /** Sends what is written. Never rejects: whoever sends hears of a failure from the composer. */
  async handleSend() {
    if (this.isLocked || this.isWaiting) return
    if (this.files.some(({ uploadError }) => uploadError)) {
      RootStore.Get(ToastPlugin).error(translations.t('remove-failed-files'))
      return
    }
    if (!this.canSend) return
    const isEdit = this.mode === 'edit'
    if (isEdit) this.isLocked = true
    try {
      if (this.#embedding.size > 0) await this.#waitForPictures()
      if (this.canSend) await this.#send()
    } catch (error) {
      console.error('Failed to send content:', error)
    }
    if (!isEdit) return
    this.isLocked = false
    this.focus()
  }

  async #waitForPictures() {
    this.isWaiting = true
    while (this.#embedding.size > 0) await Promise.allSettled(this.#embedding)
    this.isWaiting = false
  }

  /** What was said in a recording belongs to the note that it hangs on. */
  #insertTranscripts() {
    for (const file of this.files) {
      const { status, text } = transcriptions.get(file.attachmentId ?? '') ?? {}
      if (status !== 'completed' || !text || file.transcriptInContent) continue
      file.transcriptInContent = true
      this.insertMarkdown(`\n\n${text}\n`)
    }
  }

  async #send() {
    const { editorAdapter } = this
    if (!editorAdapter) {
      // Its writer left while a picture was uploading. The draft has the words, and an empty note would replace them.
      RootStore.Get(ToastPlugin).error(translations.t('operation-failed'))
      return
    }
    this.#insertTranscripts()
    const { files, references } = this
    const note: WrittenNote = { content: editorAdapter.getValue(), files, references }
    for (const file of files) file.isSubmitted = true
    try {
      await (this.mode === 'create' ? sendNew(this, note) : sendChanges(this, note))
    } catch (error) {
      for (const file of files) file.isSubmitted = false
      throw error
    }
  }

  async #upload(file: ComposerFile) {
    await file.uploadPromise.call().catch((error) => {
      console.error('Failed to upload attachment:', error)
      RootStore.Get(ToastPlugin).error(translations.t('operation-failed'))
    })
    file.uploadError = !isStored(file)
    if (!file.uploadError && !file.isSubmitted) this.onUpload?.(toDraftAttachment(file))
  }
}
