import { observable } from 'mobx'
import { apiUrl } from '../../../transport/apiOrigin.ts'
import { userFetch } from '../../../transport/session/ownSession.ts'

export interface TranscriptionResult {
  /** "unconfigured" if the service has no speech recognition. */
  status: 'pending' | 'completed' | 'failed' | 'unconfigured'
  /** Present once completed. */
  text?: string
}

/** The transcriptions that this page has requested, by attachment ID. */
export const transcriptions = observable.map<string, TranscriptionResult>({}, { deep: false })

/**
 * Recordings whose words were put into a note, or came too late for it: what was corrected or deleted there must not return, and
 * nothing may get into a saved note unseen.
 */
export const insertedTranscripts = new Set<string>()

const running = new Map<string, Promise<TranscriptionResult>>()

/** Requests the transcription of a file. Concurrent calls share one request. */
export function requestTranscription(id: string): Promise<TranscriptionResult> {
  const pending = running.get(id)
  if (pending) return pending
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

async function transcribe(id: string): Promise<TranscriptionResult> {
  const path = `/api/ai/transcribe/attachment/${encodeURIComponent(id)}`
  const response = await userFetch(apiUrl(path), { method: 'POST' })
  if (!response.ok) throw new Error(`transcription failed (${response.status})`)
  return response.json()
}
