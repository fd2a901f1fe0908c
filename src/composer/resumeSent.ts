import { autorun } from 'mobx'
import type { ComposerFile } from '../attachments/ComposerFile.ts'
import { toEditorFiles } from '../attachments/toEditorFiles.ts'
import { sleep } from '../platform/sleep.ts'
import { RootStore } from '../stores/RootStore.ts'
import { ToastPlugin } from '../stores/toasts/Toast.ts'
import { type SentNote, sentNotes } from '../stores/unsent/sentNotes.ts'
import { waitingFiles } from '../stores/unsent/waitingFiles.ts'
import { translations } from '../texts/translations.ts'
import { withReason } from '../transport/withReason.ts'
import { deliverNote } from './deliverNote.ts'
import { EditorStore } from './EditorStore.ts'
import { sendStored } from './sendNote.ts'
import { handOver, restoredFile, takeLeft } from './unfinishedFiles.ts'

/** Milliseconds. After a reload, it takes some seconds to tell that the window which had a file is closed. */
const patience = 10_000

/** Reads files from the device. Those that it gives too late go to the next new note, as the words have by then. */
async function readFiles(ids: readonly string[]): Promise<ComposerFile[]> {
  if (ids.length === 0) return []
  const reading = waitingFiles.takeSent(ids).then(
    (stored) => stored.map(restoredFile),
    (error) => {
      console.warn('The files of a note were not read from the device:', error)
      return []
    },
  )
  const files = await Promise.race([reading, sleep(patience)])
  if (!files) void reading.then((late) => handOver('', late))
  return files ?? []
}

/** Goes on with notes whose page was closed while they waited for their files, as if their composer had just been left. */
async function resume(note: SentNote) {
  const { content, type, attachments, sentAt, waiting = [] } = note
  const left = takeLeft(note.id)
  const missing = waiting.filter((id) => !left.some(({ waitingId }) => waitingId === id))
  const files = [...left, ...(await readFiles(missing))]
  if (files.length < waiting.length) {
    // Without its photo, the note is for its writer to decide.
    handOver('', files)
    return sentNotes.recover(note)
  }
  const composer = new EditorStore('create')
  composer.noteType = type
  composer.onSend = deliverNote
  composer.onNotSent = (error) =>
    RootStore.Get(ToastPlugin).error(withReason(translations.t('note-not-sent'), error))
  composer.files = toEditorFiles(attachments, content)
  composer.adoptFiles(files)
  for (const file of composer.files) file.isSubmitted = true
  await sendStored(composer, {
    note,
    files: composer.files,
    isSaved: true,
    clear() {},
    writtenAt: new Date(sentAt),
  })
}

/** Closed windows may leave some later, too. */
export const resumeSentNotes = () =>
  autorun(() => {
    // Only reading observes the list.
    const notes = sentNotes.interrupted.slice()
    sentNotes.interrupted.clear()
    for (const note of notes) {
      resume(note).catch((error) => console.error('A note that waited for its files was not sent:', error))
    }
  })
