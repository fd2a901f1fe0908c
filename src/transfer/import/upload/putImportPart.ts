import { getApiOrigin } from '../../../transport/apiOrigin.ts'

interface ImportPart {
  directUrl: string
  fallbackUrl: string
  body: Blob
  signal?: AbortSignal
}

/** Uploads one part and returns its ETag. If the signed URL fails, falls back to the service. */
export async function putImportPart({ directUrl, fallbackUrl, body, signal }: ImportPart): Promise<string> {
  let isFallbackUsed = directUrl === fallbackUrl
  const put = (url: string, credentials?: RequestCredentials) =>
    fetch(url, { method: 'PUT', body, signal, credentials })
  const putToFallback = () => {
    isFallbackUsed = true
    return put(fallbackUrl, 'include')
  }
  const assertStored = ({ ok, status }: Response) => {
    if (!ok) throw new Error(`UPLOAD_PART_FAILED_${status}`)
  }

  let answer: Response
  try {
    answer = await put(directUrl, directUrl.startsWith(getApiOrigin()) ? 'include' : undefined)
  } catch (error) {
    if (isFallbackUsed || signal?.aborted) throw error
    answer = await putToFallback()
  }
  if (!answer.ok && !isFallbackUsed) answer = await putToFallback()
  assertStored(answer)
  if (!answer.headers.get('etag') && !isFallbackUsed) {
    answer = await putToFallback()
    assertStored(answer)
  }
  const etag = answer.headers.get('etag')
  if (!etag) throw new Error('UPLOAD_ETAG_MISSING')
  return etag
}
