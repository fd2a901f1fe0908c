import type { IncomingMessage, ServerResponse } from 'node:http'
import { answerJson, answerMessage, readJson } from '../http/answers.ts'
import type { Chat } from './chat/chatRoute.ts'
import { drawPicture, keepPicture } from './drawPicture.ts'
import { findModelFor } from './models/findModels.ts'
import { failureText, ModelRefusal } from './models/ModelServer.ts'

const longestPrompt = 8000

/** POST /api/ai/image: draws a picture, and keeps it among the user's files only if they ask for that. */
export async function imageRoute(
  { database, files, settings }: Chat,
  ownerId: string,
  request: IncomingMessage,
  response: ServerResponse,
) {
  const { prompt, persist } = await readJson(request)
  if (typeof prompt !== 'string' || !prompt.trim())
    return answerMessage(response, 400, 'A prompt is missing.')
  if (prompt.length > longestPrompt) return answerMessage(response, 400, 'This prompt is too long.')
  const painter = await findModelFor(database, ownerId, 'imageGeneration', settings)
  if (!painter)
    return answerMessage(response, 503, 'No model is set up for pictures. Choose one in Settings, “AI”.')
  try {
    const picture = await drawPicture(painter, prompt)
    const { bytes, mediaType } = picture
    if (persist === true) {
      // The prompt is mostly the text of a note, which makes no name.
      const kept = await keepPicture({ database, files, ownerId }, picture, 'illustration')
      answerJson(response, 200, kept)
    } else {
      answerJson(response, 200, { mediaType, url: `data:${mediaType};base64,${bytes.toString('base64')}` })
    }
  } catch (error) {
    if (!(error instanceof ModelRefusal)) console.error('A picture was not drawn:', error)
    answerMessage(response, 502, failureText(error, 'The model has drawn nothing.'))
  }
}
