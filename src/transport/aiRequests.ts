import type { ChatModelCatalog, ChatModelOption } from '../contracts/ai/models.ts'
import { apiUrl } from './apiOrigin.ts'
import { readErrorMessage } from './readErrorMessage.ts'
import { userFetch } from './session/ownSession.ts'

/** Offered until the catalog has loaded. The first one is the default. */
export const DEFAULT_CHAT_MODELS = [
  {
    id: 'deepseek/deepseek-v4-flash-0731',
    label: 'DeepSeek',
    name: 'DeepSeek V4 Flash',
    supportsThinking: true,
    supportsVision: false,
    supportsTools: true,
  },
  {
    id: 'google/gemini-3.7-flash',
    label: 'Gemini',
    name: 'Gemini 3.7 Flash',
    supportsThinking: true,
    supportsVision: true,
    supportsTools: true,
  },
  {
    id: 'qwen/qwen3.5-plus-20260420',
    label: 'Qwen',
    name: 'Qwen3.5 Plus',
    supportsThinking: true,
    supportsVision: true,
    supportsTools: true,
  },
] as const satisfies ChatModelOption[]

export async function fetchChatModels(): Promise<ChatModelCatalog> {
  const response = await userFetch(apiUrl('/api/chat/models'))
  if (!response.ok) throw new Error(`chat model catalog failed (${response.status})`)
  return response.json()
}

/** An image among the user's files. */
export interface GeneratedImage {
  attachmentId: string
  fileName: string
  filePath: string
  mediaType: string
  size: number
}

/** Generates an image. Only `persist` stores it among the user's files. */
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

/** Returns the text spoken in a recording. */
export async function transcribeRecording(recording: Blob): Promise<string> {
  const body = new FormData()
  body.append('file', recording, `recording.${extensionOf(recording)}`)
  const response = await userFetch(apiUrl('/api/ai/transcribe'), { method: 'POST', body })
  if (!response.ok) return readErrorMessage(response, `transcription failed (${response.status})`)
  const { text }: { text: string } = await response.json()
  return text
}

/** The service detects the format by the file name. */
function extensionOf({ type }: Blob): string {
  if (type.includes('mp4')) return 'm4a'
  return type.includes('ogg') ? 'ogg' : 'webm'
}

/** Whether the model's provider refused the key or the account. */
export function isForbiddenError(error: unknown): boolean {
  if (typeof error !== 'object' || error === null) return false
  const isRefused = 'status' in error && error.status === 403
  return isRefused || ('message' in error && /\bforbidden\b/i.test(String(error.message)))
}
