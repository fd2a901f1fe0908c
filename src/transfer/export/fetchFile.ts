import { apiUrl } from '../../transport/apiOrigin.ts'
import { createStoredFile, type StoredFile } from './storedFiles.ts'

/** Bytes. Smaller files are faster to keep in memory than on disk. */
const mostInMemory = 8_000_000

/** Downloads a file, to disk if it is large. Rejects if the connection is lost midway. */
export async function fetchFile(path: string, signal?: AbortSignal): Promise<StoredFile> {
  const response = await fetch(apiUrl(path), { credentials: 'include', signal })
  if (!response.ok || !response.body) throw new Error(`${path}: ${response.status}`)
  if (Number(response.headers.get('content-length') ?? Infinity) <= mostInMemory) {
    return { blob: await response.blob(), discard: async () => {} }
  }
  const file = await createStoredFile()
  try {
    await response.body.pipeTo(new WritableStream({ write: file.write }))
    return { blob: await file.close(), discard: file.discard }
  } catch (error) {
    await file.discard()
    throw error
  }
}
