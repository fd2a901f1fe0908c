import type { Generated } from 'kysely'
import type { NoteKind } from '../../src/startup/contracts/note.ts'

/** Times are milliseconds since the epoch, flags 0 or 1, and columns that end in "Json" hold JSON text. */
type Flag = 0 | 1

interface NoteTable {
  id: string
  ownerId: string
  type: NoteKind
  title: string | null
  content: string
  version: number
  isTop: Flag
  archived: Flag
  trashed: Flag
  metadataJson: string
  createdAt: number
  updatedAt: number
}

interface NoteVersionTable {
  noteId: string
  version: number
  type: NoteKind
  title: string | null
  content: string
  tagPathsJson: string
  referencesJson: string
  attachmentsJson: string
  createdAt: number
}

interface NoteTagTable {
  noteId: string
  path: string
}

interface NoteReferenceTable {
  fromNoteId: string
  toNoteId: string
  position: number
}

/** A tag's own settings. They stay when its last note goes, and wait for its return. */
interface TagTable {
  id: string
  ownerId: string
  path: string
  icon: string | null
  sortOrder: number
}

interface FileTable {
  id: string
  ownerId: string
  noteId: string | null
  position: number
  name: string
  /** The generated name under which the bytes lie in the data folder. */
  storedAs: string
  mime: string
  size: number
  metadataJson: string
  createdAt: number
}

interface ConfigTable {
  ownerId: string
  key: string
  valueJson: string
}

interface OutboxTable {
  id: Generated<number>
  recipient: string
  subject: string
  text: string
  createdAt: number
}

/** Our own tables. Accounts and sessions belong to the auth library, which makes its tables itself. */
export interface Tables {
  note: NoteTable
  noteVersion: NoteVersionTable
  noteTag: NoteTagTable
  noteReference: NoteReferenceTable
  tag: TagTable
  file: FileTable
  config: ConfigTable
  outbox: OutboxTable
}
