import { makeObservable, observableRef } from 'mobx'
import { type ComposerFile, inOrder, nextPlace } from '../attachments/ComposerFile.ts'
import {
  insertedTranscripts,
  requestTranscription,
  transcriptions,
} from '../attachments/players/audio/transcriptions.ts'
import { toEditorFiles } from '../attachments/toEditorFiles.ts'
import {
  isFileRefused,
  UploadRefused,
  uploadErrorMessage,
} from '../attachments/uploads/uploadErrorMessage.ts'
import { isStored, releasePreview, toDraftAttachment } from '../attachments/uploads/uploadedFile.ts'
import type { Uploader, UploadIntoText } from '../editor/writing/media/mediaUploads.ts'
import type { OnChange } from '../editor/writing/saving/useDebouncedChange.ts'
import { mediaQuery, touchScreen } from '../platform/useMediaQuery.ts'
import { whenComposed } from '../platform/whenComposed.ts'
import { RootStore } from '../stores/RootStore.ts'
import { online } from '../stores/state/online.ts'
import { ToastPlugin } from '../stores/toasts/Toast.ts'
import { type DraftAttachment, placeFiles } from '../stores/unsent/noteDrafts.ts'
import { translations } from '../texts/translations.ts'
import { fetchChatModels, type GeneratedImage } from '../transport/aiRequests.ts'
import { event } from '../transport/event.ts'
import { isUnauthorized } from '../transport/queryClient.ts'
import type { EditorAdapter } from './createEditorAdapter.ts'
import { forgetFile, handOver, isComposed, newFile } from './unfinishedFiles.ts'

/** Pixels. */
const generatedWidth = 420

const isTouch = mediaQuery(touchScreen)

export type ComposerMode = 'create' | 'edit'

/** The files of a composer, in its text and below it: their uploads, their order, and the words of recordings. */
export class ComposerFiles {
  readonly mode: ComposerMode
  /** Empty for a new note. */
  readonly noteId: string
  files: ComposerFile[] = []
  /** Whether picked and dropped files are attached to the note or embedded in its text. */
  uploadTarget: 'attachment' | 'content' = 'attachment'
  /** Null while the editor is not mounted. */
  editorAdapter: EditorAdapter | null = null
  onChange: OnChange | null = null
  /** Called for each uploaded file. */
  onUpload: ((file: DraftAttachment) => void) | null = null
  /** Uploads of files that are not embedded yet. */
  readonly #embedding = new Set<Promise<unknown>>()
  /** Files whose upload ends in the text. */
  readonly #onTheirWay = new Set<ComposerFile>()
  /** Files whose upload into the text got no answer, by their place there. */
  readonly #unanswered = new Map<string, ComposerFile>()

  constructor(mode: ComposerMode, noteId = '') {
    this.mode = mode
    this.noteId = noteId
    makeObservable(this, { files: observableRef })
  }

  /** Whether all files can leave with this text. */
  protected areFilesReady(text: string): boolean {
    return this.filesWith(text).every(
      (file) => file.uploadPromise.loading.value || isStored(file) || this.#waitsInList(file),
    )
  }

  /** Whether files are on their way into the text. */
  protected get isEmbedding(): boolean {
    return this.#embedding.size > 0
  }

  /** The files of the note, without pictures that were deleted from its text. */
  protected filesWith(text: string): ComposerFile[] {
    return this.files.filter(
      ({ isEmbedded, uploadPromise }) => !isEmbedded || text.includes(uploadPromise.value ?? ''),
    )
  }

  /** Without a connection, a new note waits in its list for its files. A drawing returns to its place in the text first. */
  #waitsInList({ replaces }: ComposerFile): boolean {
    return !online.value && this.mode === 'create' && replaces === undefined
  }

  addFiles(sources: readonly File[]) {
    if (this.uploadTarget === 'content' && this.editorAdapter) void this.embedFiles(sources)
    else this.uploadFiles(sources)
  }

  uploadFiles(sources: readonly File[], { embedded = false } = {}): ComposerFile[] {
    const isEmbedded = embedded && this.editorAdapter !== null
    const files = sources.map((source) => newFile(this.noteId, source, { isEmbedded }))
    if (this.editorAdapter) this.adoptFiles(files)
    else {
      // A phone was turned while its owner chose or recorded them, and the composer has unmounted.
      handOver(this.noteId, files)
      if (!this.noteId) event.emit('composer:files')
    }
    return files
  }

  /** Adds files that are not uploaded. Uploads that are running already go on. */
  adoptFiles(waiting: ComposerFile[]) {
    // A composer that was read-only for a moment gets its own files back.
    const files = waiting.filter((file) => !this.files.includes(file))
    if (files.length === 0) return
    this.files = inOrder([...this.files, ...files])
    for (const file of files) {
      // Those of a note that came back belong to the draft again.
      file.isSubmitted = false
      file.uploadAgain = () => {
        file.uploadTask = this.#upload(file)
        // A drawing returns to its place in the text.
        if (file.replaces !== undefined) void this.#embed(file.uploadTask)
      }
      if (!file.uploadPromise.loading.value) file.uploadAgain()
    }
  }

  /** Returns the files that are not uploaded, for the next composer of the note. Their places in the text are gone. */
  unfinishedFiles(): ComposerFile[] {
    const added = [...this.files, ...this.#onTheirWay, ...this.#unanswered.values()]
    const files = added.filter((file) => file.waitingId && !isStored(file))
    this.#onTheirWay.clear()
    this.#unanswered.clear()
    for (const file of files) file.isEmbedded = false
    return files
  }

  /** Uploads a file for a place in the text. Sending waits for it, and stops if it fails meanwhile. */
  uploadIntoText: UploadIntoText = async (source, { place, onProgress, onStored, onFailed, replaces }) => {
    const former = this.#unanswered.get(place)
    const file = newFile(this.noteId, source, { isEmbedded: true, onProgress, replaces }, former)
    this.#onTheirWay.add(file)
    this.#unanswered.delete(place)
    const upload = async () => {
      try {
        await file.uploadPromise.call()
        if (!isStored(file)) throw new Error('The upload returned no file')
      } catch (error) {
        file.uploadError = true
        onFailed?.()
        // The place in the text asks for another file. If it gets none, the next composer of the note shows this one.
        if (this.#onTheirWay.delete(file)) {
          if (isFileRefused(error)) forgetFile(file)
          else this.#unanswered.set(place, file)
        }
        throw error
      }
      this.#onTheirWay.delete(file)
      const path = file.uploadPromise.value ?? ''
      releasePreview(file)
      file.preview = path
      // Once the editor is closed, the next composer has it, below its text.
      file.isEmbedded = this.editorAdapter !== null
      this.files = [...this.files, file]
      onStored(file)
      // People may have deleted its place meanwhile. Otherwise, it is marked once the text is stored.
      const wasInText = file.isEmbedded && !this.editorAdapter?.getValue().includes(path)
      if (!file.isSubmitted) this.onUpload?.({ ...toDraftAttachment(file), wasInText })
      forgetFile(file)
    }
    const task = upload()
    file.uploadTask = task.catch(() => {})
    await this.#embed(task)
  }

  /** Like a file whose upload got no answer, an unfinished drawing goes to the next composer of the note. */
  keepUnfinished: Uploader['keepUnfinished'] = ({ place, replaces }, source) => {
    const former = this.#unanswered.get(place)
    if (former) releasePreview(former)
    if (source) {
      const file = newFile(this.noteId, source, { isEmbedded: true, replaces }, former)
      this.#unanswered.set(place, file)
    } else if (former) {
      this.#unanswered.delete(place)
      forgetFile(former)
    }
  }

  /** Uploads files and embeds them in the text. Failed ones are shown below it, where they can be uploaded again. */
  async embedFiles(sources: readonly File[]) {
    const { editorAdapter } = this
    const insertFiles = editorAdapter?.keepPlace()
    const files = this.uploadFiles(sources, { embedded: true })
    const task = Promise.all(files.map(({ uploadTask }) => uploadTask)).then(async () => {
      await whenComposed()
      // The next composer of the note has them, below its text.
      if (!this.editorAdapter) return
      for (const file of files) file.isEmbedded = isStored(file)
      this.files = [...this.files]
      const stored = files.filter(isStored)
      if (this.editorAdapter === editorAdapter) insertFiles?.(stored)
      else this.editorAdapter.insertFiles(stored)
    })
    await this.#embed(task)
  }

  sendAfter: Uploader['sendAfter'] = (task) => void this.#embed(task)

  /** Sending waits for what belongs into the text. */
  async #embed(task: Promise<unknown>) {
    this.#embedding.add(task)
    await task.finally(() => this.#embedding.delete(task))
  }

  /** Returns whether nothing is missing in the text. The failed upload has said what is. */
  protected async endEmbedding(): Promise<boolean> {
    const uploads: PromiseSettledResult<unknown>[] = []
    while (this.#embedding.size > 0) uploads.push(...(await Promise.allSettled(this.#embedding)))
    return uploads.every(({ status }) => status === 'fulfilled')
  }

  /** Embeds a picture that is among the user's files already. Returns false if the editor is gone. */
  insertGeneratedImage({ fileName, filePath, mediaType, ...image }: GeneratedImage): boolean {
    if (!this.editorAdapter) return false
    const picture = { ...image, name: fileName, path: filePath, type: mediaType }
    const files = toEditorFiles([picture], filePath)
    for (const file of files) this.onUpload?.(toDraftAttachment(file))
    this.files = [...this.files, ...files]
    this.editorAdapter.insertFiles(files, generatedWidth)
    return true
  }

  leaveToText(file: ComposerFile): boolean {
    const path = file.uploadPromise.value
    if (!path || !this.editorAdapter?.getValue().includes(path)) return false
    file.isEmbedded = true
    this.files = [...this.files]
    this.reportText()
    // The button that was pressed is gone, and people write on. A finger would open the keyboard.
    if (!isTouch.matches()) this.focus()
    return true
  }

  removeFile(file: ComposerFile) {
    this.files = this.files.filter((other) => other !== file)
    releasePreview(file)
    forgetFile(file)
  }

  updateFileOrder(files: ComposerFile[]) {
    for (const file of files) file.place = nextPlace()
    this.files = files
    placeFiles(files)
  }

  /** Begins failed uploads anew. Returns false if they need a connection first. */
  repeatUploads(): boolean {
    const failed = this.files.filter(({ uploadError }) => uploadError)
    if (online.value) for (const file of failed) file.uploadAgain?.()
    return online.value || failed.length === 0
  }

  async #upload(file: ComposerFile) {
    file.uploadError = false
    await file.uploadPromise.call().catch((error) => {
      console.error('Failed to upload attachment:', error)
      if (!online.value) {
        RootStore.Get(ToastPlugin).success(translations.t('files-wait-for-connection'))
        return
      }
      const isExplained = isUnauthorized(error) || error instanceof UploadRefused
      const text = isExplained ? uploadErrorMessage(error) : translations.t('operation-failed')
      RootStore.Get(ToastPlugin).error(`${file.name}: ${text}`)
    })
    file.uploadError = !isStored(file)
    if (file.uploadError) return
    if (file.replaces !== undefined && this.editorAdapter?.returnDrawing(file)) {
      file.isEmbedded = true
      this.files = [...this.files]
    }
    // An edited note may still fail to be saved. Saving it removes the entry.
    if (!file.isSubmitted || this.mode === 'edit') this.onUpload?.(toDraftAttachment(file))
    forgetFile(file)
    if (file.isUserVoiceRecording) void this.#transcribe(file)
  }

  /** Marks files as sent with their note. Returns how that ends. */
  protected submitFiles(files: readonly ComposerFile[]) {
    // People know that these are missing. They must not get into the next note.
    const unanswered = [...this.#unanswered]
    this.#unanswered.clear()
    const untranscribed = files.filter(({ attachmentId = '' }) => !insertedTranscripts.has(attachmentId))
    for (const file of files) file.isSubmitted = true
    return {
      isSent() {
        for (const [, file] of unanswered) forgetFile(file)
      },
      isReturned: () => {
        for (const [place, file] of unanswered) this.#unanswered.set(place, file)
        for (const file of files) file.isSubmitted = false
        // Those that came meanwhile still belong into the text.
        for (const { attachmentId = '' } of untranscribed) insertedTranscripts.delete(attachmentId)
      },
    }
  }

  /** Puts the words of a new recording into the text. */
  async #transcribe(file: ComposerFile) {
    try {
      const { features } = await fetchChatModels()
      if (!features?.transcription || !file.attachmentId) return
      await requestTranscription(file.attachmentId)
      await whenComposed()
      if (this.editorAdapter && this.files.includes(file)) this.insertTranscript(file)
      // Once the note is sent, its next edit must not add them unseen. They stay with the file.
      else if (file.isSubmitted && !isComposed(file)) insertedTranscripts.add(file.attachmentId)
    } catch {
      RootStore.Get(ToastPlugin).error(translations.t('transcription-failed'))
    }
  }

  protected insertTranscript(file: ComposerFile) {
    const id = file.attachmentId ?? ''
    const { status, text } = transcriptions.get(id) ?? {}
    const isInserted = file.transcriptInContent || insertedTranscripts.has(id)
    if (!this.editorAdapter || status !== 'completed' || !text || isInserted) return
    insertedTranscripts.add(id)
    file.transcriptInContent = true
    this.editorAdapter.insertParagraphs(text)
    this.reportText()
  }

  /** At once, for text that nobody has typed. */
  protected reportText() {
    const { editorAdapter } = this
    if (editorAdapter) this.onChange?.(editorAdapter.getValue(), editorAdapter.getSuggested())
  }

  focus() {
    this.editorAdapter?.focus()
  }
}
