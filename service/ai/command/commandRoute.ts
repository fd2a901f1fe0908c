import type { IncomingMessage, ServerResponse } from 'node:http'
import { readLongBody } from '../../http/answers.ts'
import { parseJson } from '../../http/parseJson.ts'
import type { Chat } from '../chat/chatRoute.ts'
import { requestTools } from '../chat/requestTools.ts'
import { findOrRefuse } from '../models/findOrRefuse.ts'
import { refuse, sendEvents } from '../sendEvents.ts'
import { answerCommand } from './answerCommand.ts'
import { commandRequest } from './commandRequest.ts'

/** The whole document comes along. */
const longestRequest = 32 * 1024 ** 2

/** POST /api/ai/command: streams the answer to a command on a note's text. */
export async function commandRoute(
  chat: Chat,
  ownerId: string,
  request: IncomingMessage,
  response: ServerResponse,
) {
  const body = await readLongBody(request, longestRequest)
  if (body === undefined) return refuse(response, 413, 'too_large', 'This note is too large to send.')
  const command = parseJson(body, commandRequest)
  if (!command) return refuse(response, 400, 'invalid_request', 'This command cannot be read.')
  const model = await findOrRefuse({ ...chat, userId: ownerId }, command.modelId, response)
  if (!model) return
  const controller = new AbortController()
  const tools = await requestTools({ ...chat, ownerId }, model, { searchesWeb: true, today: command.today })
  await sendEvents(answerCommand(model, command, tools, controller.signal), response, controller)
}
