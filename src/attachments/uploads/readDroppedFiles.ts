import { isSystemFile } from '../../contracts/files/isSystemFile.ts'
import { joinFolderPath } from '../../contracts/files/resource.ts'
import { startOfText } from '../../contracts/startOfText.ts'
import { RootStore } from '../../stores/RootStore.ts'
import { ToastPlugin } from '../../stores/toasts/Toast.ts'
import { translations } from '../../texts/translations.ts'

/** In a message. */
const shownNames = 3

/** A dropped file with the path of the dropped folder that it was in, or an empty path. */
export interface DroppedFile {
  /** Undefined for an empty folder. */
  file?: File
  folder: string
}

/** The dropped files, including those in dropped folders. A message names those that can't be read, such as broken links. */
export async function readDroppedFiles({ items, files }: DataTransfer): Promise<DroppedFile[]> {
  // Synchronously: the item list is cleared after the event.
  const entries = [...items].map((item) => item.webkitGetAsEntry()).filter((entry) => entry !== null)
  if (entries.length === 0) return [...files].map((file) => ({ file, folder: '' }))
  const unreadable: string[] = []
  const dropped = await Promise.all(entries.map((entry) => filesOf(entry, '', unreadable)))
  if (unreadable.length > 0) {
    const names = unreadable.slice(0, shownNames).join(', ') + (unreadable.length > shownNames ? '…' : '')
    RootStore.Get(ToastPlugin).error(`${names}: ${translations.t('upload-failed-retry')}`)
  }
  return dropped.flat()
}

async function filesOf(entry: FileSystemEntry, folder: string, unreadable: string[]): Promise<DroppedFile[]> {
  try {
    if (isFile(entry)) {
      const file = await new Promise<File>((resolve, reject) => entry.file(resolve, reject))
      return [{ file, folder }]
    }
    if (!isDirectory(entry)) return []
    const entries = await entriesOf(entry)
    const path = joinFolderPath(folder, folderNameOf(entry))
    if (entries.length === 0) return [{ folder: path }]
    return (await Promise.all(entries.map((inner) => filesOf(inner, path, unreadable)))).flat()
  } catch {
    unreadable.push(entry.name)
    return []
  }
}

async function entriesOf(folder: FileSystemDirectoryEntry): Promise<FileSystemEntry[]> {
  const reader = folder.createReader()
  const entries: FileSystemEntry[] = []
  // Returns up to 100 entries per call, and an empty list at the end.
  for (;;) {
    const more = await new Promise<FileSystemEntry[]>((resolve, reject) =>
      reader.readEntries(resolve, reject),
    )
    if (more.length === 0) return entries
    entries.push(...more.filter(({ name }) => !isSystemFile(name)))
  }
}

/** The service refuses longer names. */
const longestName = 120
const shownEnd = 40

function folderNameOf(entry: FileSystemEntry): string {
  // The service trims names, and would not find a parent with blanks.
  const name = entry.name.normalize().trim()
  if (name.length <= longestName) return name
  // Names as long as this often differ in their last words alone. The end may begin with half an emoji.
  const end = name.slice(-shownEnd).replace(/^[\udc00-\udfff]/, '')
  return `${startOfText(name, longestName - shownEnd - 1)}…${end}`
}

const isFile = (entry: FileSystemEntry): entry is FileSystemFileEntry => entry.isFile
const isDirectory = (entry: FileSystemEntry): entry is FileSystemDirectoryEntry => entry.isDirectory
