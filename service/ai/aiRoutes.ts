import type { IncomingMessage, ServerResponse } from 'node:http'
import { answerJson, answerMessage, type Handler } from '../http/answers.ts'
import { answerChat, type Chat } from './chat/chatRoute.ts'
import { commandRoute } from './command/commandRoute.ts'
import { imageRoute } from './imageRoute.ts'
import { chatModelCatalog } from './models/findModels.ts'
import { transcribe } from './transcribe.ts'
import { transcribeAttachment } from './transcribeAttachment.ts'

interface AiRoutes extends Chat {
  userIdOf: (request: IncomingMessage) => Promise<string | undefined>
}

const attachedRecording = /^\/api\/ai\/transcribe\/attachment\/([^/]+)$/

/** The assistant's requests beside the procedures: streams, and recordings. */
export const aiRoutes =
  ({ userIdOf, ...chat }: AiRoutes): Handler =>
  async (request, response, { pathname }) => {
    const ownerId = await userIdOf(request)
    if (!ownerId) return answerMessage(response, 401, 'Unauthorized')
    await answerRoute(chat, ownerId, request, response, pathname)
  }

async function answerRoute(
  chat: Chat,
  ownerId: string,
  request: IncomingMessage,
  response: ServerResponse,
  pathname: string,
) {
  const route = `${request.method} ${pathname}`
  if (route === 'GET /api/chat/models') {
    return answerJson(response, 200, await chatModelCatalog(chat.database, ownerId, chat.settings))
  }
  if (route === 'POST /api/chat') return answerChat(chat, ownerId, request, response)
  if (route === 'POST /api/ai/command') return commandRoute(chat, ownerId, request, response)
  if (route === 'POST /api/ai/image') return imageRoute(chat, ownerId, request, response)
  if (route === 'POST /api/ai/transcribe') return transcribe(chat, ownerId, request, response)
  const [, recording] = attachedRecording.exec(pathname) ?? []
  if (request.method === 'POST' && recording) {
    return transcribeAttachment(chat, ownerId, decodeURIComponent(recording), response)
  }
  answerMessage(response, 404, 'Not found')
}
