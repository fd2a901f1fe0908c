import type { FileKind } from '../stores/files/fileKind.ts'
import type { PromiseState } from '../stores/state/PromiseState.ts'

/** A file of a note, as displayed in the note and edited in the composer. */
export interface ComposerFile {
  name: string
  /** In bytes. */
  size: number
  /** MIME type. */
  type: string
  previewType: FileKind
  extension: string
  /** A path on the API origin, or a blob URL while the file uploads. */
  preview: string
  /** Resolves to the path under which the service has stored the file. */
  uploadPromise: PromiseState<[], string>
  /** Settles when the upload ends. */
  uploadTask: Promise<unknown>
  attachmentId?: string
  /** Recorded in this application. */
  isUserVoiceRecording: boolean
  /** Minutes and seconds, "03:07". */
  audioDuration: string | null
  audioDurationSeconds: number | null
  /** The text of the note contains the file. */
  isEmbedded: boolean
  /** The text of the note contains the transcript. */
  transcriptInContent: boolean
  /** Stored by the service; null for new files. */
  metadata: AttachmentMetadata | null
  uploadError: boolean
  /** Repeats a failed upload. Missing for files that were not added here. */
  uploadAgain?: () => void
  /** The files of a note are in the order of these numbers. Those of a saved note have none, and come first. */
  place?: number
  /** Part of a note that is being sent. */
  isSubmitted: boolean
  /** Under this id, the device keeps a file that was added here until it is uploaded, and the service stores it. */
  waitingId?: string
  /** Of a drawing: the path of its earlier version, whose place in the text it takes. Empty if there is none. */
  replaces?: string
}

export interface AttachmentMetadata {
  /** Minutes and seconds, "03:07". */
  audioDuration?: string
  audioDurationSeconds?: number
  isUserVoiceRecording?: boolean
  transcription?: { status?: string; text?: string }
}

let lastPlace = 0

/** A place behind all others, also after a reload. */
export function nextPlace(): number {
  lastPlace = Math.max(Date.now(), lastPlace + 1)
  return lastPlace
}

export const inOrder = (files: readonly ComposerFile[]): ComposerFile[] =>
  files.toSorted((one, other) => (one.place ?? 0) - (other.place ?? 0))

/** Whether the upload has failed. */
export const hasFailed = ({ uploadPromise }: ComposerFile) =>
  !uploadPromise.loading.value && !uploadPromise.value
