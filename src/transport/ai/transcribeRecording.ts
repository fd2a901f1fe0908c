import { apiUrl } from '../apiOrigin.ts'
import { userFetch } from '../ownSession.ts'
import { readErrorMessage } from './readErrorMessage.ts'

/** The service reads the format from the name. */
function extensionOf({ type }: Blob): string {
  if (type.includes('mp4')) return 'm4a'
  return type.includes('ogg') ? 'ogg' : 'webm'
}

/** What somebody says in a recording. */
export async function transcribeRecording(recording: Blob): Promise<string> {
  const body = new FormData()
  body.append('file', recording, `recording.${extensionOf(recording)}`)
  const response = await userFetch(apiUrl('/api/ai/transcribe'), { method: 'POST', body })
  if (!response.ok) return readErrorMessage(response, `transcription failed (${response.status})`)
  const { text }: { text: string } = await response.json()
  return text
}
