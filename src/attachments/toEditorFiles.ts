import { getFileExtension, getFileType } from '../stores/files/fileKind.ts'
import { PromiseState } from '../stores/state/PromiseState.ts'
import { isLeftIn } from '../stores/unsent/isLeftIn.ts'
import type { AttachmentMetadata, ComposerFile } from './ComposerFile.ts'
import { hasMostWords } from './hasMostWords.ts'

/** A stored file, as referenced by notes and drafts. */
export interface StoredAttachment {
  /** Drafts call it `attachmentId`. */
  id?: string | number | null
  attachmentId?: string | number | null
  name: string
  path: string
  /** MIME type. */
  type: string
  size: number
  metadata?: Record<string, unknown> | null
  /** Only drafts know these two. */
  wasInText?: boolean
  place?: number
}

/** Converts the attachments of a stored note or draft, without those that were deleted from its text. */
export function toEditorFiles(attachments: readonly StoredAttachment[], markdown = ''): ComposerFile[] {
  const left = attachments.filter((attachment) => isLeftIn(markdown, attachment))
  return left.map((attachment) => {
    const { name, path, type, size, place } = attachment
    const metadata = parseMetadata(attachment.metadata)
    const transcript = metadata.transcription?.text
    return {
      name,
      size,
      type,
      previewType: getFileType(type, name),
      extension: getFileExtension(name) ?? '',
      preview: path,
      uploadPromise: new PromiseState({ function: async () => path, defaultValue: path }),
      uploadTask: Promise.resolve(path),
      attachmentId: readId(attachment),
      isUserVoiceRecording: metadata.isUserVoiceRecording === true,
      audioDuration: metadata.audioDuration ?? null,
      audioDurationSeconds: metadata.audioDurationSeconds ?? null,
      isEmbedded: Boolean(path && markdown.includes(path)),
      transcriptInContent: Boolean(transcript && hasMostWords(markdown, transcript)),
      metadata,
      uploadError: false,
      place,
      isSubmitted: false,
    }
  })
}

/** Older drafts contain the strings "undefined" and "null" instead of an ID. */
function readId({ attachmentId, id }: StoredAttachment): string | undefined {
  const text = String(attachmentId ?? id ?? '')
  return text === 'undefined' || text === 'null' || text === '' ? undefined : text
}

const isRecord = (value: unknown): value is Record<string, unknown> =>
  typeof value === 'object' && value !== null

const textOf = (value: unknown) => (typeof value === 'string' ? value : undefined)

/** Validated, because other versions of the application have written it. */
function parseMetadata(stored: Record<string, unknown> | null | undefined): AttachmentMetadata {
  const { audioDuration, audioDurationSeconds, isUserVoiceRecording, transcription } = stored ?? {}
  return {
    audioDuration: textOf(audioDuration),
    audioDurationSeconds: typeof audioDurationSeconds === 'number' ? audioDurationSeconds : undefined,
    isUserVoiceRecording: isUserVoiceRecording === true,
    transcription: isRecord(transcription)
      ? { status: textOf(transcription.status), text: textOf(transcription.text) }
      : undefined,
  }
}
