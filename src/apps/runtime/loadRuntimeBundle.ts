import { MAX_BUNDLE_BYTES } from '../../contracts/apps/runtimeLimits.ts'
import {
  type InstalledRelease,
  publishedAddress,
  type RequestOptions,
  runtimeAddress,
} from '../release/runtimeAddress.ts'
import { sha256Of } from '../release/sha256Of.ts'

/** Loading an App's program has failed, or the program differs from the published one. */
export class RuntimeBundleLoadError extends Error {
  override readonly name = 'RuntimeBundleLoadError'
  readonly code: string

  constructor(code: string) {
    super(code)
    this.code = code
  }
}

interface BundleOptions extends RequestOptions {
  timeoutMs?: number
  /** The digest in the release's metadata. */
  artifactSha256?: string
  signal?: AbortSignal
}

export async function loadRuntimeBundle(
  release: InstalledRelease,
  { timeoutMs = 10_000, signal, ...options }: BundleOptions = {},
): Promise<string> {
  if (!Number.isInteger(timeoutMs) || timeoutMs < 1 || timeoutMs > 60_000) {
    throw new Error('Runtime bundle timeout must be between 1 and 60000 milliseconds')
  }
  const deadline = AbortSignal.timeout(timeoutMs)
  try {
    return await download(release, options, AbortSignal.any(signal ? [signal, deadline] : [deadline]))
  } catch (error) {
    if (error instanceof RuntimeBundleLoadError) throw error
    if (signal?.aborted) throw signal.reason
    throw new RuntimeBundleLoadError(deadline.aborted ? 'LOAD_TIMEOUT' : 'LOAD_FAILED')
  }
}

async function download(
  release: InstalledRelease,
  { apiBaseUrl, fetcher = fetch, artifactSha256 }: Omit<BundleOptions, 'timeoutMs' | 'signal'>,
  signal: AbortSignal,
): Promise<string> {
  const get = (address: string, credentials: RequestCredentials) =>
    fetcher(address, { headers: { Accept: 'application/octet-stream' }, credentials, signal })
  const published = artifactSha256 && `${publishedAddress(release, artifactSha256, apiBaseUrl)}/bundle.js`
  const first = published ? await get(published, 'omit') : undefined
  const response =
    first && first.status !== 404 ? first : await get(runtimeAddress(release, apiBaseUrl), 'include')
  const { headers, status } = response
  const refuse = async (code: string) => {
    await response.body?.cancel()
    return new RuntimeBundleLoadError(code)
  }
  if (!response.ok) throw await refuse(`HTTP_${status}`)
  if (Number(headers.get('content-length')) > MAX_BUNDLE_BYTES) throw await refuse('BUNDLE_TOO_LARGE')
  if (headers.get('x-quenzo-release-id') !== release.releaseId) throw await refuse('RELEASE_CHANGED')
  const digest = headers.get('x-quenzo-artifact-sha256')?.toLowerCase() ?? ''
  if (!/^[\da-f]{64}$/.test(digest) || (artifactSha256 && digest !== artifactSha256)) {
    throw await refuse('ARTIFACT_INTEGRITY')
  }
  const bytes = new Uint8Array(await response.arrayBuffer())
  if (bytes.length > MAX_BUNDLE_BYTES) throw new RuntimeBundleLoadError('BUNDLE_TOO_LARGE')
  if ((await sha256Of(bytes)) !== digest) throw new RuntimeBundleLoadError('ARTIFACT_INTEGRITY')
  try {
    return new TextDecoder('utf-8', { fatal: true }).decode(bytes)
  } catch {
    throw new RuntimeBundleLoadError('ARTIFACT_ENCODING')
  }
}
