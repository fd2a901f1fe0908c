import { openAsBlob } from 'node:fs'
import type { IncomingMessage, ServerResponse } from 'node:http'
import { receiveUpload, UploadRefused } from '../files/receiveUpload.ts'
import { answerJson, answerMessage } from '../http/answers.ts'
import type { Chat } from './chat/chatRoute.ts'
import { findModelFor } from './models/findModels.ts'
import { callModelServer, ModelRefusal, type ModelServer } from './models/ModelServer.ts'

/** More than five minutes of speech ever take. */
const maxMegabytes = 25

/** POST /api/ai/transcribe: the words of a recording, by the model that the user has bound to speech. */
export async function transcribe(
  { database, files, settings }: Chat,
  ownerId: string,
  request: IncomingMessage,
  response: ServerResponse,
) {
  const model = await findModelFor(database, ownerId, 'transcription', settings)
  if (!model)
    return answerMessage(response, 503, 'No model is set up for speech. Choose one in Settings, “AI”.')
  try {
    const { storedAs, name, mime } = await receiveUpload(request, files, maxMegabytes)
    try {
      const text = await files.withPath(storedAs, async (path) =>
        textOf(model, await openAsBlob(path, { type: mime }), name),
      )
      answerJson(response, 200, { text })
    } finally {
      await files.remove(storedAs)
    }
  } catch (error) {
    if (error instanceof UploadRefused) return answerMessage(response, error.status, error.message)
    if (error instanceof ModelRefusal) return answerMessage(response, 502, error.message)
    throw error
  }
}

export async function textOf(model: ModelServer, recording: Blob, name: string): Promise<string> {
  const body = new FormData()
  body.append('model', model.modelKey)
  body.append('file', recording, name)
  const answer = await callModelServer(model, '/audio/transcriptions', { method: 'POST', body })
  const { text }: { text?: unknown } = await answer.json()
  await model.countUse('transcription', 0)
  return typeof text === 'string' ? text.trim() : ''
}
