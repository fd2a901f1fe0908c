import type { NoteKind } from '../../src/contracts/notes/note.ts'
import type { ImportSource } from '../../src/contracts/transfer/importSources.ts'
import type { FolderRule } from './convert/foreignNote.ts'

/** What the thread that reads archives is told at its start. */
export interface ArchiveTask {
  kind: 'scan' | 'import'
  jobId: string
  ownerId: string
  source: ImportSource
  archive: string
  /** Unpacked files go here, until they are stored. */
  folder: string
  maxExpandedBytes: number
  folders: FolderRule
}

export interface ListedNote {
  /** The id that the note gets here. */
  id: string
  origin: string
  /** The id that it had where it was exported. */
  exportedId?: string
}

export interface ListedFile {
  id: string
  origin: string
}

/** What is there already. */
export interface KnownContent {
  /** By the id that a note would get: that of the one which says the same. */
  sameNotes: Map<string, string>
  /** Those of them that came with a cancelled import, and whose references are still missing. */
  unlinkedNotes: Set<string>
  /** Ids that a note would get and that another one has, in the trash for example. */
  takenIds: Set<string>
  /** Written before the service was stopped. */
  writtenNotes: Set<string>
  writtenFiles: Set<string>
  /** Files without a note that came with an earlier import. */
  sameFiles: Set<string>
}

export interface ImportedFile extends ListedFile {
  name: string
  storedAs: string
  mime: string
  size: number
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
  /** Sent after all notes: a reference needs both its ends. */
  | { kind: 'references'; noteId: string; toNoteIds: string[] }
  /** Not whole if a note or a file was damaged. */
  | { kind: 'done'; isWhole: boolean }
