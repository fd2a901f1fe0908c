import { apiUrl } from '../../transport/apiOrigin.ts'
import { MissingFileError, patiently } from './patiently.ts'
import { createStoredFile, type StoredFile } from './storedFiles.ts'

/** Bytes. Smaller files are faster to keep in memory than on disk. */
const mostInMemory = 8_000_000

/** Downloads a file, to disk if it is large. Rejects with a `MissingFileError` if it does not exist. */
export const fetchFile = (path: string, signal?: AbortSignal): Promise<StoredFile> =>
  patiently(() => download(path, signal), signal)

async function download(path: string, signal?: AbortSignal): Promise<StoredFile> {
  const response = await fetch(apiUrl(path), { credentials: 'include', signal })
  if (response.status === 404) throw new MissingFileError(path)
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
