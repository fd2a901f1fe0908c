import type { NoteKind } from '../../src/contracts/notes/note.ts'
import type { ImportSource } from '../../src/contracts/transfer/importSources.ts'
import type { FolderRule } from './convert/foreignNote.ts'
import type { TagRecord } from './convert/tagRecords.ts'

/** Input of the worker that reads archives. */
export interface ArchiveTask {
  kind: 'scan' | 'import'
  jobId: string
  ownerId: string
  source: ImportSource
  archive: string
  /** Folder for unpacked files. */
  folder: string
  maxExpandedBytes: number
  /** Those of the user, the preferred one first. */
  languages: string
  timeZone: string | null
  folders: FolderRule
}

export interface ListedNote {
  /** The note's new id. */
  id: string
  origin: string
  /** What older versions have stored as its origin. */
  olderOrigin?: string
  /** The note's id in the exporting installation. */
  exportedId?: string
  /** Its id in the account from which it had come there. */
  formerId?: string
}

export interface ListedFile {
  id: string
  origin: string
}

/** Existing notes and files. */
export interface KnownContent {
  /** Maps new ids to existing notes with the same content. */
  sameNotes: Map<string, string>
  /** New ids of notes that came before without some damaged files. */
  incompleteNotes: Set<string>
  /** Notes of a cancelled import that still lack their references. */
  unlinkedNotes: Set<string>
  /** New ids that are taken, for example by notes in the trash. */
  takenIds: Set<string>
  /** Already written before an interruption. */
  writtenNotes: Set<string>
  writtenFiles: Set<string>
  /** Unattached files from earlier imports. */
  sameFiles: Set<string>
}

export interface ImportedFile extends ListedFile {
  name: string
  storedAs: string
  mime: string
  size: number
  /** The path of its folder, which may not exist yet. */
  folder: string | null
  metadata: object
  createdAt: Date
}

export interface ImportedNote extends ListedNote {
  type: NoteKind
  title: string | null
  content: string
  isTop: boolean
  archived: boolean
  metadata: unknown
  createdAt: Date
  updatedAt: Date
  fileIds: string[]
}

export type ArchiveMessage =
  | { kind: 'refused'; code: string }
  | { kind: 'scanned'; noteCount: number; fileCount: number; expandedBytes: number }
  | { kind: 'listed'; notes: ListedNote[]; files: ListedFile[] }
  | { kind: 'file'; file: ImportedFile }
  | { kind: 'note'; note: ImportedNote }
  /** Sent last, because references need both notes. */
  | { kind: 'references'; noteId: string; toNoteIds: string[] }
  /** Sent when the notes with this tag are there. */
  | { kind: 'tag'; tag: TagRecord }
  /** False if notes or files were damaged. */
  | { kind: 'done'; isWhole: boolean }
