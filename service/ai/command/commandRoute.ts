import { randomUUID } from 'node:crypto'
import type { IncomingMessage, ServerResponse } from 'node:http'
import type { AiCommandEvent } from '../../../src/contracts/ai/editorCommand.ts'
import { readLongBody } from '../../http/answers.ts'
import type { Chat } from '../chat/chatRoute.ts'
import { askModel } from '../models/askModel.ts'
import { findChatModel } from '../models/findModels.ts'
import type { ModelMessage } from '../models/ModelMessage.ts'
import type { ModelServer } from '../models/ModelServer.ts'
import { readCompletion } from '../models/readCompletion.ts'
import { refuse, sendEvents } from '../sendEvents.ts'
import { type Command, commandRequest } from './commandRequest.ts'

/** The whole document comes along. */
const longestRequest = 32 * 1024 ** 2

/** POST /api/ai/command: streams the answer to a command on a note's text. */
export async function answerCommand(
  { database, settings }: Chat,
  ownerId: string,
  request: IncomingMessage,
  response: ServerResponse,
) {
  const body = await readLongBody(request, longestRequest)
  if (body === undefined) return refuse(response, 413, 'too_large', 'This note is too large to send.')
  const command = parseCommand(body)
  if (!command) return refuse(response, 400, 'invalid_request', 'This command cannot be read.')
  const model = await findChatModel(database, ownerId, settings, command.modelId)
  if (!model) return refuse(response, 503, 'chat_not_configured', 'No chat model is set up.')
  const controller = new AbortController()
  await sendEvents(answer(model, command, controller.signal), response, controller)
}

function parseCommand(body: string): Command | undefined {
  try {
    return commandRequest.parse(JSON.parse(body))
  } catch {
    return undefined
  }
}

async function* answer(
  model: ModelServer,
  command: Command,
  signal: AbortSignal,
): AsyncGenerator<AiCommandEvent> {
  const id = randomUUID()
  let hasText = false
  for await (const event of readCompletion(await askModel(model, { messages: promptOf(command), signal }))) {
    if (event.type === 'usage') await model.countUse('editor', event.tokens)
    if (event.type !== 'text') continue
    if (!hasText) yield { type: 'start', messageId: id }
    if (!hasText) yield { type: 'text-start', id }
    hasText = true
    yield { type: 'text-delta', id, delta: event.text }
  }
  if (hasText) yield { type: 'text-end', id }
  yield { type: 'finish' }
}

function promptOf({ messages, editorContext }: Command): ModelMessage[] {
  const { documentText, selectedText } = editorContext
  const turns = messages.map(
    ({ role, parts }): ModelMessage => ({ role, content: parts.map(({ text = '' }) => text).join('') }),
  )
  const note = `<document>\n${documentText}\n</document>\n<selection>\n${selectedText}\n</selection>`
  return [{ role: 'user', content: note }, ...turns]
}
