import { apiUrl } from '../apiOrigin.ts'
import { userFetch } from '../ownSession.ts'
import { readErrorMessage } from './readErrorMessage.ts'

/** A picture that lies among the user's files. */
export interface GeneratedImage {
  attachmentId: string
  fileName: string
  filePath: string
  mediaType: string
  size: number
}

/** Has a picture drawn. Only `persist` keeps it among the user's files. */
export function generateImage(prompt: string, options: { persist: true }): Promise<GeneratedImage>
export function generateImage(prompt: string, options?: { persist?: boolean }): Promise<unknown>
export async function generateImage(prompt: string, { persist = false } = {}): Promise<unknown> {
  const response = await userFetch(apiUrl('/api/ai/image'), {
    method: 'POST',
    headers: { 'content-type': 'application/json' },
    body: JSON.stringify({ prompt, persist: persist || undefined }),
  })
  if (!response.ok) return readErrorMessage(response, `image generation failed (${response.status})`)
  return response.json()
}
