import type { ImportSource } from './importSources.ts'

export type ImportStatus =
  | 'UPLOADING'
  | 'SCAN_QUEUED'
  | 'SCANNING'
  | 'READY'
  | 'BLOCKED_ARCHIVE_SIZE'
  | 'BLOCKED_EXPANDED_SIZE'
  | 'SCAN_FAILED'
  | 'IMPORT_QUEUED'
  | 'IMPORTING'
  | 'COMPLETED'
  | 'FAILED'
  | 'CANCELLED'
  | 'EXPIRED'

/** How the folders of an archive become tags. */
export type FolderMode = 'NESTED_TAGS' | 'FLATTEN' | 'ROOT_TAG'

/** The import of one archive. It runs on the service. */
export interface ImportJob {
  id: string
  source: ImportSource
  status: ImportStatus
  errorCode: string | null
  /** Sizes are decimal texts, in bytes. */
  archiveSize: string
  expandedBytes: string
  detectedNoteCount: number
  detectedAssetCount: number
  importedNoteCount: number
  skippedNoteCount: number
  importedAssetCount: number
  /** In percent. */
  progress: number
}

export interface ImportUploadSession {
  job: ImportJob
  partSize: number
  partCount: number
}

export interface UploadedPart {
  partNumber: number
  etag: string
  size?: number
}

/** The parts in which an archive is uploaded. A resumed upload relies on this size. */
export const importPartSize = 67_108_864
