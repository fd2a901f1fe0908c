import { getFileExtension, getFileType } from '../stores/files/fileKind.ts'
import { PromiseState } from '../stores/PromiseState.ts'
import { attachmentMetadata } from './attachmentMetadata.ts'
import type { ComposerFile } from './ComposerFile.ts'

/** A stored file, as notes and drafts name it. */
export interface StoredAttachment {
  /** Drafts call it `attachmentId`. */
  id?: string | number | null
  attachmentId?: string | number | null
  name: string
  path: string
  /** Its MIME type. */
  type: string
  size: number
  metadata?: Record<string, unknown> | null
}

/** Older drafts hold the words "undefined" and "null" in place of an id. */
function readId({ attachmentId, id }: StoredAttachment): string | undefined {
  const text = String(attachmentId ?? id ?? '')
  return text === 'undefined' || text === 'null' || text === '' ? undefined : text
}

/** The files of a stored note. */
export function toEditorFiles(attachments: readonly StoredAttachment[], markdown = ''): ComposerFile[] {
  return attachments.map((attachment) => {
    const { name, path, type, size } = attachment
    const metadata = attachmentMetadata(attachment.metadata)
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
      transcriptInContent: Boolean(transcript && markdown.includes(transcript)),
      metadata,
      uploadError: false,
      isSubmitted: false,
    }
  })
}
