import { isStored, releasePreview, toDraftAttachment } from '../../../attachments/uploads/uploadedFile.ts'
import { randomUuid } from '../../../platform/randomUuid.ts'
import { QuenzoStore } from '../../../stores/notes/QuenzoStore.ts'
import type { SentNote } from '../../../stores/notes/sentNotes.ts'
import { RootStore } from '../../../stores/RootStore.ts'
import { translations } from '../../../texts/translations.ts'
import { notesWithText } from '../../../transport/notes/notesWithText.ts'
import type { EditorStore, WrittenNote } from '../EditorStore.ts'

async function submit(store: EditorStore, { content, files, references }: WrittenNote, uploaded: () => void) {
  const { noteType, onSend } = store
  await Promise.allSettled(files.map(({ uploadTask }) => uploadTask))
  if (!files.every(isStored)) throw new Error(translations.t('operation-failed'))
  uploaded()
  const sent = files.map((file) => ({ ...file, uploadPath: file.uploadPromise.value ?? '' }))
  return onSend({ content, files: sent, noteType, references })
}

/** Saves the changes of a note, which stay before their writer. */
export async function sendChanges(store: EditorStore, note: WrittenNote) {
  await submit(store, note, () => {})
  store.setFullscreen(false)
}

/** Sends a new note. The device has its words until the service does. */
export async function sendNew(store: EditorStore, written: WrittenNote) {
  const notes = RootStore.Get(QuenzoStore)
  const { content, files, references } = written
  const asKept = (): Pick<SentNote, 'attachments'> => ({
    attachments: files.filter(isStored).map(toDraftAttachment),
  })
  const note: SentNote = {
    id: randomUuid(),
    sentAt: Date.now(),
    content,
    references,
    earlier: notesWithText(content),
    ...asKept(),
  }
  const isKept = notes.keepSent(note)
  // Where the device has no room for them, the words must stay in sight.
  if (!isKept) store.isLocked = true

  // Begun at once: what is typed next belongs to the next note.
  const sending = submitWithOptimism({
    optimistic: isKept,
    submit: () =>
      submit(store, written, () => {
        if (isKept && files.length > 0) notes.changeSent({ ...note, ...asKept() })
      }).then(() => files.forEach(releasePreview)),
    clear: () => {
      store.clearEditor()
      // The new note would be out of sight.
      store.setFullscreen(false)
      notes.createAttachmentsStorage.clear()
      notes.flushContentDrafts()
    },
    onOptimisticCommit: () => store.onOptimisticCommit?.(),
    restore: () => {
      if (store.editorAdapter) store.takeBack(written)
      else notes.giveBack({ content, references, ...asKept() })
      notes.flushContentDrafts()
    },
  }).finally(() => {
    notes.removeSent(note.id)
    if (!isKept) store.isLocked = false
  })
  void notes.whileSending(note, () => Promise.allSettled([sending]))
  await sending
  if (!isKept) store.onOptimisticCommit?.()
}

interface Submission<Result> {
  /** The composer is free for the next note at once. */
  optimistic: boolean
  submit: () => Promise<Result>
  clear: () => void
  onOptimisticCommit?: () => void
  restore: () => void
}

/** Sends a note. An optimistic composer is cleared before the answer, and gets everything back if that is a refusal. */
export async function submitWithOptimism<Result>(submission: Submission<Result>): Promise<Result> {
  const { optimistic, submit, clear, onOptimisticCommit, restore } = submission
  const answer = submit()
  if (!optimistic) {
    const result = await answer
    clear()
    return result
  }
  clear()
  onOptimisticCommit?.()
  try {
    return await answer
  } catch (error) {
    restore()
    throw error
  }
}
