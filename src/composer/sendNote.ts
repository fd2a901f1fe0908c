import { when } from 'mobx'
import type { ComposerFile } from '../attachments/ComposerFile.ts'
import { isStored, releasePreview, toDraftAttachment } from '../attachments/uploads/uploadedFile.ts'
import type { NoteType } from '../contracts/notes/legacyNote.ts'
import { keepTrying } from '../platform/keepTrying.ts'
import { randomUuid } from '../platform/randomUuid.ts'
import { whenComposed } from '../platform/whenComposed.ts'
import { online } from '../stores/state/online.ts'
import { noteDrafts } from '../stores/unsent/noteDrafts.ts'
import { type Attempt, isSameNote, returnedNotes } from '../stores/unsent/returnedNotes.ts'
import { type SentNote, sentNotes } from '../stores/unsent/sentNotes.ts'
import { translations } from '../texts/translations.ts'
import { event } from '../transport/event.ts'
import { authClient } from '../transport/session/auth.ts'
import { showOnItsWay } from './showOnItsWay.ts'
import { handOver } from './unfinishedFiles.ts'

export interface WrittenNote {
  /** Markdown. */
  content: string
  files: ComposerFile[]
  /** Ids of the notes that this one mentions. */
  references: string[]
}

/** A note whose files are uploaded. */
export interface ComposerSendRequest extends WrittenNote {
  files: (ComposerFile & { uploadPath: string })[]
  noteType?: NoteType
  /** Of a new note. The same note keeps it when it is sent again. */
  id?: string
  /** What may have arrived, though no answer came. */
  attempts?: Attempt[]
  /** When it was written, if its files have waited for a connection since. */
  writtenAt?: Date
}

/** The part of the `EditorStore` that sending uses. */
interface Composer {
  readonly noteType: NoteType | undefined
  /** Null after the editor has unmounted. */
  readonly editorAdapter: object | null
  readonly onSend: (request: ComposerSendRequest) => Promise<unknown>
  readonly onOptimisticCommit: ((type?: NoteType) => void) | null
  readonly onNotSent: ((error: unknown) => void) | null
  isLocked: boolean
  clearEditor: () => void
  restoreNote: (note: WrittenNote & { type?: NoteType }) => void
  setFullscreen: (isFullscreen: boolean) => void
}

/** Saves an edited note, which stays in the editor. */
export async function sendEdited(store: Composer, note: WrittenNote) {
  await submit(store, note)
  store.setFullscreen(false)
}

/** Sends a new note, which is stored on the device until the service has it. */
export async function sendNew(store: Composer, written: WrittenNote) {
  const { content, files, references } = written
  const attempts = returnedNotes.take()
  const same = attempts.find((attempt) => isSameNote(attempt, { content, ...storedFiles(files) }))
  const note: SentNote = {
    id: same?.id ?? randomUuid(),
    attempts,
    sentAt: Date.now(),
    content,
    references,
    type: store.noteType,
    ...storedFiles(files),
  }
  const isSaved = sentNotes.saveSentNote(note)
  // Without a copy on the device, the note stays in the editor until it is sent.
  if (!isSaved) store.isLocked = true
  // Clears the editor synchronously: what is typed next belongs to the next note.
  const clear = () => {
    store.clearEditor()
    // The fullscreen editor would cover the new note.
    store.setFullscreen(false)
    event.emit('aiwrite:ended')
    noteDrafts.createAttachmentsStorage.clear()
    noteDrafts.flushContentDrafts()
  }
  await sendStored(store, { note, files, isSaved, clear })
  if (!isSaved) store.onOptimisticCommit?.(note.type)
}

const storedFiles = (files: readonly ComposerFile[]): Pick<SentNote, 'attachments' | 'waiting'> => ({
  attachments: files.filter(isStored).map(toDraftAttachment),
  waiting: files.flatMap((file) => (isStored(file) ? [] : (file.waitingId ?? []))),
})

interface Sending {
  note: SentNote
  files: ComposerFile[]
  /** Whether the device has a copy of the note. */
  isSaved: boolean
  /** Clears the composer. */
  clear: () => void
  /** When it was written, if that was in an earlier visit. */
  writtenAt?: Date
}

/** Sends a new note once its files are uploaded. Rejects if it went back to its writer. */
export async function sendStored(store: Composer, { note, files, isSaved, clear, writtenAt }: Sending) {
  const { id, content, references, attempts = [] } = note
  const written: WrittenNote = { content, files, references }
  const latest = (): SentNote => ({ ...note, ...storedFiles(files) })
  // Each at once: the device forgets a file that is uploaded, and the page may be closed before the next one is.
  const storeUploaded = () => sentNotes.updateSentNote(latest())
  /** Waits for the uploads, and for a connection if they need one. Returns when the note was written if they did. */
  async function endUploads(waitedSince = writtenAt): Promise<Date | undefined> {
    const missing = files.filter((file) => !isStored(file))
    await Promise.all(missing.map(({ uploadTask }) => uploadTask.then(storeUploaded)))
    // A note without a copy on the device is still in the editor, which must not be locked for hours.
    if (missing.every(isStored) || online.value || !isSaved) return waitedSince
    await when(() => online.value)
    // Many networks answer only some time after the device has joined them.
    await keepTrying(() => authClient.getSession())
    for (const file of missing) if (!isStored(file)) file.uploadAgain?.()
    return endUploads(new Date(note.sentAt))
  }
  const hideFromLists = files.every(isStored)
    ? undefined
    : showOnItsWay({ id, content, files, noteType: note.type })

  const sending = submitWithOptimism({
    optimistic: isSaved,
    submit: () =>
      submit(store, { ...written, id, attempts }, endUploads()).then(() => files.forEach(releasePreview)),
    clear,
    onOptimisticCommit: () => store.onOptimisticCommit?.(note.type),
    restore: () => {
      if (store.editorAdapter) store.restoreNote({ ...written, type: note.type })
      else {
        sentNotes.returnToComposer(latest())
        handOver(
          '',
          files.filter((file) => !isStored(file)),
        )
      }
      noteDrafts.flushContentDrafts()
    },
  }).finally(() => {
    hideFromLists?.()
    sentNotes.removeSentNote(id)
    if (!isSaved) store.isLocked = false
  })
  await sending.catch((error) => {
    for (const attempt of [latest(), ...attempts]) returnedNotes.add(attempt)
    store.onNotSent?.(error)
    throw error
  })
}

type Submitted = WrittenNote & Pick<ComposerSendRequest, 'id' | 'attempts'>

/** Waits for the uploads, and hands the note to the host of the composer. */
async function submit(store: Composer, note: Submitted, uploads?: Promise<Date | undefined>) {
  // Before any wait: the next note may have another type.
  const { noteType, onSend } = store
  const { files } = note
  const writtenAt = await uploads
  await Promise.allSettled(files.map(({ uploadTask }) => uploadTask))
  if (!files.every(isStored)) throw new Error(translations.t('operation-failed'))
  const uploaded = files.map((file) => ({ ...file, uploadPath: file.uploadPromise.value ?? '' }))
  return onSend({ ...note, files: uploaded, noteType, writtenAt })
}

interface Submission<Result> {
  /** Clears the composer before the response arrives. */
  optimistic: boolean
  submit: () => Promise<Result>
  clear: () => void
  onOptimisticCommit?: () => void
  restore: () => void
}

/** Submits and clears a composer. If an optimistic submission fails, its content is restored. */
export async function submitWithOptimism<Result>(submission: Submission<Result>): Promise<Result> {
  const { optimistic, submit, clear, onOptimisticCommit, restore } = submission
  const response = submit()
  if (!optimistic) {
    const result = await response
    clear()
    return result
  }
  clear()
  onOptimisticCommit?.()
  try {
    return await response
  } catch (error) {
    // A Chinese word that is being composed is not in the text yet, and would end up elsewhere.
    await whenComposed()
    restore()
    throw error
  }
}
