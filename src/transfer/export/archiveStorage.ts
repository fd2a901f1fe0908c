import { downloadTime } from '../../platform/saveBlob.ts'

/** Exports in the browser's own storage: it has lost archives that were kept in memory. */
const folderName = 'exports'

const openFolder = async () =>
  (await navigator.storage.getDirectory()).getDirectoryHandle(folderName, { create: true })

export interface ArchiveTarget {
  write: (chunk: Uint8Array<ArrayBuffer>) => Promise<void>
  /** Returns the whole archive. */
  close: () => Promise<Blob>
  /** Removes what was written. */
  discard: () => Promise<void>
}

export async function createArchive(): Promise<ArchiveTarget> {
  try {
    const folder = await openFolder()
    const name = `${crypto.randomUUID()}.zip`
    const file = await folder.getFileHandle(name, { create: true })
    const stream = await file.createWritable()
    return {
      write: (chunk) => stream.write(chunk),
      async close() {
        await stream.close()
        return (await file.getFile()).slice(0, undefined, 'application/zip')
      },
      async discard() {
        await stream.abort().catch(() => {})
        await folder.removeEntry(name).catch(() => {})
      },
    }
  } catch {
    return archiveInMemory()
  }
}

/** For browsers and windows without such a storage. */
function archiveInMemory(): ArchiveTarget {
  const chunks: Uint8Array<ArrayBuffer>[] = []
  return {
    async write(chunk) {
      chunks.push(chunk)
    },
    close: async () => new Blob(chunks, { type: 'application/zip' }),
    async discard() {
      chunks.length = 0
    },
  }
}

/** Removes all archives, as somebody signs out. */
export async function clearArchives() {
  const root = await navigator.storage?.getDirectory?.().catch(() => undefined)
  await root?.removeEntry(folderName, { recursive: true }).catch(() => {})
}

/**
 * Removes archives that a closed tab has left. Younger ones may still be on their way to the user's downloads, and the
 * browser keeps those that are being written.
 */
export async function clearOldArchives() {
  const folder = await openFolder().catch(() => undefined)
  for await (const [name, entry] of folder?.entries() ?? []) {
    if (!(entry instanceof FileSystemFileHandle)) continue
    const { lastModified } = await entry.getFile().catch(() => ({ lastModified: Date.now() }))
    if (Date.now() - lastModified > downloadTime) await folder?.removeEntry(name).catch(() => {})
  }
}
