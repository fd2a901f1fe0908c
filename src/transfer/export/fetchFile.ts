import { apiUrl } from '../../transport/apiOrigin.ts'
import { MissingFileError, patiently } from './patiently.ts'
import { createStoredFile, type StoredFile } from './storedFiles.ts'

/** Bytes. Smaller files are faster to keep in memory than on disk. */
const mostInMemory = 8_000_000

/** How often the service may fail to read a file. It may never succeed: the answer with a damaged one breaks off each time. */
const mostFailures = 4

/** Downloads a file, to disk if it is large. Rejects with a `MissingFileError` if the service does not have it, or can't read it. */
export function fetchFile(path: string, signal?: AbortSignal): Promise<StoredFile> {
  let failures = 0
  return patiently(async () => {
    const response = await fetch(apiUrl(path), { credentials: 'include', signal })
    if (response.status === 404) throw new MissingFileError(path)
    try {
      return await keep(path, response)
    } catch (error) {
      // Others come from a gateway, while the service restarts.
      if (response.ok || response.status === 500) failures++
      throw failures === mostFailures ? new MissingFileError(path) : error
    }
  }, signal)
}

async function keep(path: string, response: Response): Promise<StoredFile> {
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
