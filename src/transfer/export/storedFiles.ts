import { downloadTime } from '../../platform/saveBlob.ts'

/** In the browser's own storage: it has lost archives that were kept in memory. */
const folderName = 'exports'

const openFolder = async () =>
  (await navigator.storage.getDirectory()).getDirectoryHandle(folderName, { create: true })

export interface StoredFile {
  blob: Blob
  /** Frees the place that it takes. */
  discard: () => Promise<void>
}

export interface FileWriter {
  write: (chunk: Uint8Array<ArrayBuffer> | Blob) => Promise<void>
  /** Returns all that was written. */
  close: () => Promise<Blob>
  discard: () => Promise<void>
}

/** Creates a file that may be larger than the memory. */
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

/** For browsers and windows without such a storage. */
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

/** Removes all files, as somebody signs out. */
export async function clearStoredFiles() {
  const root = await navigator.storage?.getDirectory?.().catch(() => undefined)
  await root?.removeEntry(folderName, { recursive: true }).catch(() => {})
}

/**
 * Removes files that a closed tab has left. Younger ones may still be on their way to the user's downloads, and the
 * browser keeps those that are being written.
 */
export async function clearOldFiles() {
  const folder = await openFolder().catch(() => undefined)
  for await (const [name, entry] of folder?.entries() ?? []) {
    if (!(entry instanceof FileSystemFileHandle)) continue
    const { lastModified } = await entry.getFile().catch(() => ({ lastModified: Date.now() }))
    if (Date.now() - lastModified > downloadTime) await folder?.removeEntry(name).catch(() => {})
  }
}
