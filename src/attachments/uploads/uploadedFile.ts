import { makeObservable, observable } from 'mobx'
import type { NoteAttachment } from '../../contracts/notes/note.ts'
import { getFileExtension, getFileType } from '../../stores/files/fileKind.ts'
import { PromiseState } from '../../stores/state/PromiseState.ts'
import type { DraftAttachment } from '../../stores/unsent/noteDrafts.ts'
import { reloadFileLists } from '../../transport/fileLists.ts'
import type { ComposerFile } from '../ComposerFile.ts'
import type { VoiceRecording } from '../recorder/voiceRecording.ts'
import { withLength } from '../recorder/withLength.ts'
import { getAudioDuration } from './getAudioDuration.ts'
import { postFile } from './postFile.ts'

interface NewFileOptions {
  isEmbedded: boolean
  waitingId: string
  place?: number
  onProgress?: (percent: number) => void
  replaces?: string
}

/** Creates the entry for a newly added file. Calling its `uploadPromise` starts the upload, or repeats a failed one. */
export function uploadedFile(
  source: File | VoiceRecording,
  { isEmbedded, waitingId, place, onProgress, replaces }: NewFileOptions,
): ComposerFile {
  const { name, size, type } = source
  const recording = 'isUserVoiceRecording' in source ? source : undefined
  const item: ComposerFile = {
    name,
    size,
    type,
    previewType: getFileType(type, name),
    extension: getFileExtension(name) ?? '',
    preview: URL.createObjectURL(source),
    uploadPromise: new PromiseState({ function: () => upload(source, item, onProgress), autoAlert: false }),
    uploadTask: Promise.resolve(),
    isUserVoiceRecording: recording !== undefined,
    audioDuration: recording?.audioDuration ?? null,
    audioDurationSeconds: recording?.audioDurationSeconds ?? null,
    isEmbedded,
    transcriptInContent: false,
    metadata: null,
    uploadError: false,
    isSubmitted: false,
    waitingId,
    place,
    replaces,
  }
  // Its transcript shows below it until that is in the text.
  return makeObservable(item, { transcriptInContent: observable })
}

/** A file stays in memory until its blob URL is revoked. */
export function releasePreview({ preview }: ComposerFile) {
  if (preview.startsWith('blob:')) URL.revokeObjectURL(preview)
}

const missingIds = ['', 'undefined', 'null']

/** Whether the file is uploaded, so that a note can refer to it. */
export const isStored = ({ attachmentId, uploadPromise, uploadError }: ComposerFile): boolean =>
  !uploadError && Boolean(uploadPromise.value) && !missingIds.includes((attachmentId ?? '').trim())

export function toDraftAttachment(file: ComposerFile): DraftAttachment {
  const { name, type, size, attachmentId, place } = file
  const { isUserVoiceRecording, audioDuration, audioDurationSeconds } = file
  return {
    name,
    path: file.uploadPromise.value ?? '',
    type,
    size,
    attachmentId,
    place,
    metadata: isUserVoiceRecording
      ? { isUserVoiceRecording, audioDuration, audioDurationSeconds }
      : undefined,
  }
}

/** The file as lists of notes have it. They are stored on the device, where the address of a preview would be dead. */
export function toNoteAttachment(file: ComposerFile, path = file.uploadPromise.value ?? ''): NoteAttachment {
  const { attachmentId: id = path, type: mime, ...attachment } = toDraftAttachment(file)
  return { ...attachment, id, path, mime }
}

async function upload(
  source: File,
  item: ComposerFile,
  onProgress?: (percent: number) => void,
): Promise<string> {
  if (!item.audioDuration) {
    const measured = await getAudioDuration(source)
    item.audioDuration = measured?.duration ?? null
    item.audioDurationSeconds = measured?.durationSeconds ?? null
  }
  const fields: Record<string, string> = {}
  if (item.waitingId) fields.id = item.waitingId
  if (item.isUserVoiceRecording) fields.isUserVoiceRecording = 'true'
  if (item.audioDuration) fields.audioDuration = item.audioDuration
  if (item.audioDurationSeconds) fields.audioDurationSeconds = String(item.audioDurationSeconds)
  const file = item.isUserVoiceRecording ? await withLength(source, item.audioDurationSeconds ?? 0) : source
  const { fileName, filePath, type, id } = await postFile(file, fields, onProgress)
  reloadFileLists()
  if (fileName) item.name = fileName
  if (!filePath) throw new Error('Upload did not return a file path')
  if (type) item.type = type
  if (id) item.attachmentId = id
  return filePath
}
