import { downloadTime } from '../../platform/saveBlob.ts'
import { folderName } from './clearStoredFiles.ts'

const openFolder = async () =>
  (await navigator.storage.getDirectory()).getDirectoryHandle(folderName, { create: true })

export interface StoredFile {
  blob: Blob
  /** Deletes the file. */
  discard: () => Promise<void>
}

export interface FileWriter {
  write: (chunk: Uint8Array<ArrayBuffer> | Blob) => Promise<void>
  /** Returns the complete file. */
  close: () => Promise<Blob>
  discard: () => Promise<void>
}

/** Creates a temporary file on disk, for data that may not fit into memory. */
export async function createStoredFile(): Promise<FileWriter> {
  try {
    const folder = await openFolder()
    const name = crypto.randomUUID()
    const file = await folder.getFileHandle(name, { create: true })
    const stream = await file.createWritable()
    return {
      write: (chunk) => stream.write(chunk),
      async close() {
        await stream.close()
        return file.getFile()
      },
      async discard() {
        await stream.abort().catch(() => {})
        await folder.removeEntry(name).catch(() => {})
      },
    }
  } catch {
    return fileInMemory()
  }
}

/** Fallback for browsers without that file system, and for private windows. */
function fileInMemory(): FileWriter {
  const chunks: (Uint8Array<ArrayBuffer> | Blob)[] = []
  return {
    async write(chunk) {
      chunks.push(chunk)
    },
    close: async () => new Blob(chunks),
    async discard() {
      chunks.length = 0
    },
  }
}

/** Deletes files of closed tabs. Newer ones may still be in use; those being written are locked. */
export async function clearOldFiles(longestUse = downloadTime) {
  const folder = await openFolder().catch(() => undefined)
  for await (const [name, entry] of folder?.entries() ?? []) {
    if (!(entry instanceof FileSystemFileHandle)) continue
    const { lastModified } = await entry.getFile().catch(() => ({ lastModified: Date.now() }))
    if (Date.now() - lastModified > longestUse) await folder?.removeEntry(name).catch(() => {})
  }
}
