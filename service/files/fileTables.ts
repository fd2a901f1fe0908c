import type { ColumnType } from 'kysely'

interface FileTable {
  id: string
  ownerId: string
  noteId: string | null
  position: number
  folderId: string | null
  trashed: ColumnType<0 | 1, boolean | undefined, boolean>
  /** The path of its folder, if that was deleted: restoring the file makes it again. */
  deletedFolder: string | null
  name: string
  /** The generated name under which the bytes lie in the data folder. */
  storedAs: string
  mime: string
  size: number
  metadataJson: string
  createdAt: number
  /** Of a picture that came with a question to the assistant: no list of files shows it. */
  conversationId: ColumnType<string | null, string | null | undefined, never>
}

/** A folder of files. Its parents are folders too, by path. */
interface ResourceFolderTable {
  id: string
  ownerId: string
  path: string
  sortOrder: number
  createdAt: number
}

export interface FileTables {
  file: FileTable
  resourceFolder: ResourceFolderTable
}
