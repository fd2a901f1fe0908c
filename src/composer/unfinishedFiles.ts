import { type ComposerFile, nextPlace } from '../attachments/ComposerFile.ts'
import { recordingDetails, type VoiceRecording } from '../attachments/recorder/voiceRecording.ts'
import { isStored, uploadedFile } from '../attachments/uploads/uploadedFile.ts'
import { randomUuid } from '../platform/randomUuid.ts'
import { QuenzoStore } from '../stores/notes/QuenzoStore.ts'
import { RootStore } from '../stores/RootStore.ts'
import { online } from '../stores/state/online.ts'
import { ToastPlugin } from '../stores/toasts/Toast.ts'
import { type SentNote, sentNotes } from '../stores/unsent/sentNotes.ts'
import { waitingFiles } from '../stores/unsent/waitingFiles.ts'
import { translations } from '../texts/translations.ts'
import { apiClient } from '../transport/apiClient.ts'
import { isNotFound } from '../transport/isNotFound.ts'
import { left, leftOnDevice } from './filesLeft.ts'

interface Composer {
  /** Empty for a new note. */
  readonly noteId: string
  readonly files: readonly ComposerFile[]
  adoptFiles: (files: ComposerFile[]) => void
  /** Returns the files that are not uploaded. */
  unfinishedFiles: () => ComposerFile[]
}

const composers: Composer[] = []

/** Hands files to the open composer of their note, or else to the next one. Their uploads go on. */
export function handOver(noteId: string, files: ComposerFile[]) {
  const composer = composers.findLast((other) => other.noteId === noteId)
  if (composer) composer.adoptFiles(files)
  else for (const file of files) left.set(file, noteId)
}

/** Whether an open composer holds a stored file. */
export const isComposed = ({ attachmentId }: ComposerFile) =>
  composers.some(({ files }) => files.some((file) => file.attachmentId === attachmentId))

/** Gives a composer the files that its note still waits for. Returns a cleanup function, which leaves them to the next one. */
export function receiveFiles(composer: Composer): () => void {
  const { noteId } = composer
  composers.push(composer)
  leftOnDevice.delete(noteId)
  composer.adoptFiles(takeLeft(noteId).filter((file) => !isStored(file)))
  takeWaiting(noteId).catch((error) => console.warn('Waiting files were not read from the device:', error))
  return () => {
    composers.splice(composers.indexOf(composer), 1)
    handOver(noteId, composer.unfinishedFiles())
  }
}

/** Returns the files of a note that no composer holds. */
export function takeLeft(noteId: string): ComposerFile[] {
  const files = [...left].flatMap(([file, owner]) => (owner === noteId ? file : []))
  for (const file of files) left.delete(file)
  return files
}

/** Takes the files of earlier visits from the device. */
export async function takeWaiting(noteId: string) {
  handOver(noteId, (await waitingFiles.take(noteId, sentNotes.waitingFiles())).map(restoredFile))
  if (noteId) return
  // No composer opens for a note that was deleted for good. Its files go to the next new one.
  for (const id of await waitingFiles.notes()) {
    const isDeleted = await apiClient.note.get.query({ id }).then(() => false, isNotFound)
    if (isDeleted) handOver('', (await waitingFiles.take(id)).map(restoredFile))
    else leftOnDevice.add(id)
  }
}

/** Removes a file from the device. */
export function forgetFile({ waitingId }: ComposerFile) {
  if (waitingId) void waitingFiles.remove(waitingId)
}

/** Creates the entry of a new file, which the device keeps until it is uploaded. It replaces the copy of a former one. */
export function newFile(
  noteId: string,
  source: File | VoiceRecording,
  options: Omit<Parameters<typeof uploadedFile>[1], 'waitingId' | 'place'>,
  former?: ComposerFile,
): ComposerFile {
  const id = randomUuid()
  const place = nextPlace()
  const recording = 'isUserVoiceRecording' in source ? recordingDetails(source) : undefined
  const formerId = 'isUserVoiceRecording' in source ? source.partsId : former?.waitingId
  waitingFiles.add({ id, noteId, file: source, recording, place, replaces: options.replaces }, formerId)
  return uploadedFile(source, { ...options, waitingId: id, place })
}

/** Keeps a recording for the next new note, whose composer may never open: the session may have ended meanwhile. */
export const keepForNewNote = (recording: VoiceRecording) =>
  handOver('', [newFile('', recording, { isEmbedded: false })])

/** Makes a recording a note of its own, as the next new note has been begun already. `resumeSent.ts` sends it. */
export function sendRecording(recording: VoiceRecording) {
  const file = newFile('', recording, { isEmbedded: false })
  const note: SentNote = {
    id: randomUuid(),
    sentAt: Date.now(),
    content: '',
    references: [],
    type: RootStore.Get(QuenzoStore).noteTypeDefault,
    attachments: [],
    waiting: [file.waitingId ?? ''],
  }
  left.set(file, note.id)
  sentNotes.saveSentNote(note)
  sentNotes.interrupted.push(note)
  // Without a connection, the upload says what becomes of it.
  if (online.value) RootStore.Get(ToastPlugin).success(translations.t('create-successfully'))
}

export const restoredFile = ({
  id,
  file,
  recording,
  place,
  replaces,
}: Awaited<ReturnType<typeof waitingFiles.take>>[number]) =>
  uploadedFile(Object.assign(file, recording), { isEmbedded: false, waitingId: id, place, replaces })
