import { autorun } from 'mobx'
import { toEditorFiles } from '../attachments/toEditorFiles.ts'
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

/** Goes on with notes whose page was closed while they waited for their files, as if their composer had just been left. */
async function resume(note: SentNote) {
  const { content, type, attachments, sentAt, waiting = [] } = note
  const stored = await waitingFiles.takeSent(waiting).catch((error) => {
    console.warn('The files of a note were not read from the device:', error)
    return []
  })
  const files = [...takeLeft(note.id), ...stored.map(restoredFile)]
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
