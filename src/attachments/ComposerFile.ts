import type { FileKind } from '../stores/files/fileKind.ts'
import type { PromiseState } from '../stores/PromiseState.ts'
import type { AttachmentMetadata } from './attachmentMetadata.ts'

/** A file of a note, as the note shows it and as the composer changes it. */
export interface ComposerFile {
  name: string
  /** Bytes. */
  size: number
  /** Its MIME type. */
  type: string
  previewType: FileKind
  extension: string
  /** Where it can be seen: a path on the API origin, or an address inside this page while it uploads. */
  preview: string
  /** Holds the path under which the service has stored it. */
  uploadPromise: PromiseState<[], string>
  /** Ends with the upload. */
  uploadTask: Promise<unknown>
  attachmentId?: string
  /** It comes from the recorder in this application. */
  isUserVoiceRecording: boolean
  /** Minutes and seconds, "03:07". */
  audioDuration: string | null
  audioDurationSeconds: number | null
  /** The text shows it already. */
  isEmbedded: boolean
  /** What is said in it stands in the text already. */
  transcriptInContent: boolean
  /** What the service knows about a stored file. */
  metadata: AttachmentMetadata | null
  uploadError: boolean
  /** It belongs to a note that is on its way. */
  isSubmitted: boolean
}

/** Whether the service does not have the file, and will not get it. */
export const hasFailed = ({ uploadPromise }: ComposerFile) =>
  !uploadPromise.loading.value && !uploadPromise.value
