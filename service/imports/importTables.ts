import type { FolderMode, ImportStatus } from '../../src/contracts/transfer/importJob.ts'
import type { ImportSource } from '../../src/contracts/transfer/importSources.ts'

export interface ImportJobTable {
  id: string
  ownerId: string
  /** Makes creation idempotent. */
  clientRequestId: string
  source: ImportSource
  status: ImportStatus
  errorCode: string | null
  archiveSize: string
  expandedBytes: number
  detectedNoteCount: number
  detectedAssetCount: number
  importedNoteCount: number
  skippedNoteCount: number
  importedAssetCount: number
  folderMode: FolderMode
  rootTagPath: string | null
  duplicatePolicy: 'SKIP' | 'MANUAL'
  /** The language that the user has chosen, and those of the browser. They tell old encodings apart. */
  languages: string
  /** Of the user, such as "Europe/Paris". Most programs write dates without their zone. */
  timeZone: string | null
  createdAt: number
  changedAt: number
}

/** An uploaded part of an archive. */
interface ImportPartTable {
  jobId: string
  partNumber: number
  etag: string
  size: number
}

/** Identifies the source of a note, to detect duplicates. */
interface ImportedNoteTable {
  noteId: string
  ownerId: string
  jobId: string
  origin: string
  /** The note's id in the account that it came from first. */
  exportedId: string | null
}

interface ImportedFileTable {
  fileId: string
  ownerId: string
  jobId: string
  origin: string
}

/** What the removal of an import has moved to the trash, and what its job was before. */
interface RemovedImportTable {
  jobId: string
  jobJson: string
  noteIdsJson: string
  fileIdsJson: string
}

export interface ImportTables {
  importJob: ImportJobTable
  importPart: ImportPartTable
  importedNote: ImportedNoteTable
  importedFile: ImportedFileTable
  removedImport: RemovedImportTable
}
