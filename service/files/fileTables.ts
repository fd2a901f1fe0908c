import type { ColumnType, Generated } from 'kysely'

interface FileTable {
  id: string
  ownerId: string
  noteId: string | null
  position: number
  folderId: string | null
  trashed: ColumnType<0 | 1, boolean | undefined, boolean>
  /** The path of its deleted folder, which restoring the file recreates. */
  deletedFolder: string | null
  name: string
  /** The generated file name in the data folder. */
  storedAs: string
  mime: string
  size: number
  metadataJson: string
  createdAt: number
  /** When it was last changed on the device, for files that were uploaded into "Resources". */
  modifiedAt: number | null
  /** Set for images in questions to the assistant, which are not listed as files. */
  conversationId: ColumnType<string | null, string | null | undefined, null>
}

/** A folder of files, identified by its path. Parent folders have rows too. */
interface ResourceFolderTable {
  id: string
  ownerId: string
  path: string
  sortOrder: number
  createdAt: number
}

/** Where files can lie, apart from the usual folder. */
interface StoragePlaceTable {
  id: Generated<number>
  /** The address as JSON. */
  address: string
  sealedKeys: string
}

/** The files outside the usual folder. */
interface StoredFileTable {
  storedAs: string
  placeId: number
  createdAt: number
}

export interface FileTables {
  storagePlace: StoragePlaceTable
  storedFile: StoredFileTable
  file: FileTable
  resourceFolder: ResourceFolderTable
}
