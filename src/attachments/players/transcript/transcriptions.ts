import { observable } from 'mobx'
import { apiUrl } from '../../../transport/apiOrigin.ts'
import { userFetch } from '../../../transport/ownSession.ts'

export interface TranscriptionResult {
  /** "unconfigured" where the service can't listen. */
  status: 'pending' | 'completed' | 'failed' | 'unconfigured'
  /** What is said, once it is completed. */
  text?: string
}

/** What this page has learned of recordings, by the ids of their files. */
export const transcriptions = observable.map<string, TranscriptionResult>({}, { deep: false })

const running = new Map<string, Promise<TranscriptionResult>>()

async function transcribe(id: string): Promise<TranscriptionResult> {
  const path = `/api/ai/transcribe/attachment/${encodeURIComponent(id)}`
  const response = await userFetch(apiUrl(path), { method: 'POST' })
  if (!response.ok) throw new Error(`transcription failed (${response.status})`)
  return response.json()
}

/** Has the service write down what is said in a file. One request serves all who ask meanwhile. */
export function requestTranscription(id: string): Promise<TranscriptionResult> {
  const asked = running.get(id)
  if (asked) return asked
  transcriptions.set(id, { status: 'pending' })
  const request = transcribe(id)
    .catch((): TranscriptionResult => ({ status: 'failed' }))
    .then((result) => {
      transcriptions.set(id, result)
      running.delete(id)
      return result
    })
  running.set(id, request)
  return request
}
