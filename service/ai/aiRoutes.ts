import type { IncomingMessage } from 'node:http'
import { answerJson, answerMessage, type Handler } from '../http/answers.ts'

/** This service has no models: the client offers nothing that needs one. */
const catalogue = {
  models: [],
  defaultModelId: '',
  features: { transcription: false, imageGeneration: false },
}

const transcription = /^\/api\/ai\/transcribe\/attachment\/[^/]+$/

/** What a client asks before it offers anything that a model does. */
export const aiRoutes =
  (userIdOf: (request: IncomingMessage) => Promise<string | undefined>): Handler =>
  async (request, response, { pathname }) => {
    if (!(await userIdOf(request))) return answerMessage(response, 401, 'Unauthorized')
    if (request.method === 'GET' && pathname === '/api/chat/models')
      return answerJson(response, 200, catalogue)
    if (request.method === 'POST' && transcription.test(pathname)) {
      return answerJson(response, 200, { status: 'unconfigured' })
    }
    answerMessage(response, 404, 'Not found')
  }
