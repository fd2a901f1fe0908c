import type { Time } from '../notes/note.ts'

/** A stored file. */
export interface Attachment {
  id: string
  name: string
  /** Of its content, on the API origin. */
  path: string
  mime: string
  size: number
  /** Null at the root. */
  folderId: string | null
  /** Of its folder, or of the one with which it was deleted. Null at the root. */
  folderPath: string | null
  noteId: string | null
  trashed: boolean
  /** Whether others can open it by a link. */
  isShared?: boolean
  createdAt: Time
}

/** What tells whether a file of the device was uploaded before. */
export interface UploadedFile {
  name: string
  size: number
  /** The file's `lastModified`. */
  modifiedAt: number
}

export interface AttachmentListPage {
  items: Attachment[]
  /** Absent on the last page. */
  nextCursor?: string
}

export interface ResourceFolder {
  id: string
  name: string
  /** The names of its ancestors and itself, joined by "/". */
  path: string
  sortOrder: number
  createdAt: Time
  /** Only in this client: the id that it gave the folder before the service did. Screens keep their element by it. */
  optimisticKey?: string
}

/** The root is the empty path. The database stores half an emoji as "�", and two folders would have one path. */
export const joinFolderPath = (parentPath: string, name: string) =>
  (parentPath ? `${parentPath}/${name}` : name).toWellFormed()

export const parentFolderPath = (path: string) => path.slice(0, Math.max(0, path.lastIndexOf('/')))

const copyMark = ' copy'

/** "report.pdf" becomes "report copy.pdf". */
export function copyName(name: string): string {
  const dot = name.lastIndexOf('.')
  const end = dot > 0 ? dot : name.length
  return name.slice(0, end) + copyMark + name.slice(end)
}
