import type { ResourceEntry } from '../../contracts/apps/release/resourceIndex.ts'
import { ArtifactResourceLoadError } from './ArtifactResourceLoadError.ts'
import { LeastRecentlyUsed } from './LeastRecentlyUsed.ts'
import { sha256Of } from './sha256Of.ts'
import { shareRequest } from './shareRequest.ts'

type Bytes = Uint8Array<ArrayBuffer>

/** Shared by all Apps and limited to 16 MB. */
const cachedBytes = new LeastRecentlyUsed<Bytes>(16_777_216, ({ length }) => length)
const pending = new Map<string, Promise<Bytes>>()

interface ResourceRequest {
  entry: ResourceEntry
  releaseId: string
  /** The URL for the signed-in user. */
  direct: string
  /** The public URL, which needs no session. Only available if the App's digest is known. */
  published?: string
  /** A custom fetcher bypasses the shared cache. */
  fetcher?: typeof fetch
}

/** Loads an App's file and verifies its digest. The caller may change the returned bytes. */
export async function fetchResource({ fetcher, ...request }: ResourceRequest): Promise<Bytes> {
  if (fetcher) return download(request, fetcher)
  const { direct, published, releaseId, entry } = request
  const key = `${published ?? direct}:${releaseId}:${entry.sha256}`
  const known = cachedBytes.get(key)
  const bytes = known ?? (await shareRequest(pending, key, () => download(request, fetch)))
  if (!known) cachedBytes.set(key, bytes)
  return bytes.slice()
}

async function download(
  { entry, releaseId, direct, published }: Omit<ResourceRequest, 'fetcher'>,
  fetcher: typeof fetch,
): Promise<Bytes> {
  const get = (address: string, credentials: RequestCredentials) =>
    fetcher(address, { headers: { Accept: entry.mimeType }, redirect: 'error', credentials })
  let response = published ? await get(published, 'omit') : await get(direct, 'include')
  if (published && response.status === 404) response = await get(direct, 'include')
  if (!response.ok) throw new ArtifactResourceLoadError('HTTP_ERROR')
  if (response.headers.get('X-Quenzo-Release-Id') !== releaseId) {
    throw new ArtifactResourceLoadError('RELEASE_MISMATCH')
  }
  const bytes = new Uint8Array(await response.arrayBuffer())
  const isPublished =
    response.headers.get('X-Quenzo-Resource-Sha256') === entry.sha256 &&
    bytes.length === entry.bytes &&
    (await sha256Of(bytes)) === entry.sha256
  if (!isPublished) throw new ArtifactResourceLoadError('INTEGRITY_ERROR')
  return bytes
}
