import { randomUUID } from 'node:crypto'
import { once } from 'node:events'
import type { IncomingMessage, ServerResponse } from 'node:http'
import { TRPCError } from '@trpc/server'
import type { ChatStreamEvent } from '../../../src/contracts/ai/chat.ts'
import type { Database } from '../../database/openDatabase.ts'
import type { FileStore } from '../../files/FileStore.ts'
import { answerJson, readLongBody } from '../../http/answers.ts'
import { findChatModel, findModelFor, type ModelSettings } from '../models/findModels.ts'
import { ModelRefusal } from '../models/ModelServer.ts'
import { stopFollowups } from '../suggestFollowups.ts'
import { findTool } from '../tools.ts'
import { answerQuestion } from './answerQuestion.ts'
import { type ChatQuestion, chatRequest } from './chatRequest.ts'
import { drawingTool } from './drawingTool.ts'
import { noteTools } from './noteTools.ts'
import { runningTurns } from './RunningTurns.ts'
import { readContext } from './readContext.ts'
import { StoredAnswer } from './StoredAnswer.ts'
import { storeQuestions } from './storeQuestions.ts'
import { systemPrompt } from './systemPrompt.ts'

export interface Chat {
  database: Database
  files: FileStore
  settings: ModelSettings
}

const longestRequest = 32 * 1024 ** 2

/** Milliseconds. A client gives up after 20 s of silence, but a model may load for minutes. */
const [longestWaitForHead, heartbeat] = [5000, 10_000]

const refuse = (response: ServerResponse, status: number, error: string, message: string) =>
  answerJson(response, status, { error, message })

/** POST /api/chat: stores a question and streams its answer. */
export async function answerChat(
  chat: Chat,
  ownerId: string,
  request: IncomingMessage,
  response: ServerResponse,
) {
  const body = await readLongBody(request, longestRequest)
  if (body === undefined) return refuse(response, 413, 'too_large', 'This question is too large to send.')
  const question = parseQuestion(body)
  if (!question) return refuse(response, 400, 'invalid_request', 'This question cannot be read.')

  const { database, files, settings } = chat
  const model = await findChatModel(database, ownerId, settings, question.modelId)
  if (!model) return refuse(response, 503, 'chat_not_configured', 'No chat model is set up.')
  const tool = question.aiTool && (await findTool(database, ownerId, question.aiTool))
  if (question.aiTool && !tool) return refuse(response, 404, 'ai_tool_not_found', 'This tool does not exist.')

  stopFollowups(ownerId)
  let conversationId: string
  try {
    conversationId = await storeQuestions({ database, files, ownerId }, question)
  } catch (error) {
    if (!(error instanceof TRPCError)) throw error
    return refuse(response, 404, 'not_found', error.message)
  }
  const cloudTurnId = randomUUID()
  response.setHeader('x-conversation-id', conversationId)
  response.setHeader('x-cloud-turn-id', cloudTurnId)

  const { vision, tools: canUseTools } = model.capabilities
  const painter = canUseTools && (await findModelFor(database, ownerId, 'imageGeneration', settings))
  const tools = canUseTools ? noteTools(database, ownerId) : []
  if (painter) tools.push(drawingTool({ database, files, ownerId }, painter))
  const seer = vision ? undefined : await findModelFor(database, ownerId, 'vision', settings)
  const source = { database, files, ownerId, conversationId, canSee: vision === true, seer }
  const controller = new AbortController()
  const answer = new StoredAnswer(database, conversationId, cloudTurnId)
  const { signal } = controller
  const isThinking = question.enableThinking === true
  const events = async function* () {
    const context = await readContext({ ...source, signal })
    const messages = [{ role: 'system' as const, content: systemPrompt(tools, tool) }, ...context]
    yield* answerQuestion({ model, messages, tools, isThinking, signal }, answer)
  }
  const ended = sendEvents(events(), response, controller).finally(async () => {
    // The conversation may have been deleted meanwhile.
    await answer.save().catch((error) => console.error('An answer was not stored:', error))
    runningTurns.end(cloudTurnId)
  })
  runningTurns.begin(cloudTurnId, {
    stop: () => {
      controller.abort()
      return ended
    },
  })
  await ended
}

function parseQuestion(body: string): ChatQuestion | undefined {
  try {
    return chatRequest.parse(JSON.parse(body))
  } catch {
    return undefined
  }
}

/** Never rejects. Until the head is sent, a refusal keeps its meaning as a status. */
async function sendEvents(
  events: AsyncGenerator<ChatStreamEvent>,
  response: ServerResponse,
  controller: AbortController,
) {
  const sendHead = () => {
    if (!response.headersSent) response.writeHead(200, { 'content-type': 'text/event-stream; charset=utf-8' })
  }
  const head = setTimeout(() => {
    sendHead()
    response.write(': the model is loading\n\n')
  }, longestWaitForHead)
  const beat = setInterval(() => response.headersSent && response.write(': still there\n\n'), heartbeat)
  const abort = () => controller.abort()
  response.once('close', abort)
  try {
    for await (const event of events) {
      sendHead()
      if (!response.write(`data: ${JSON.stringify(event)}\n\n`)) await once(response, 'drain', controller)
    }
    sendHead()
    response.end('data: [DONE]\n\n')
  } catch (error) {
    if (controller.signal.aborted) response.end()
    else if (response.headersSent) {
      const event: ChatStreamEvent = { type: 'error', errorText: messageOf(error) }
      response.end(`data: ${JSON.stringify(event)}\n\n`)
    } else refuseAnswer(response, error)
  } finally {
    clearTimeout(head)
    clearInterval(beat)
    response.off('close', abort)
  }
}

const messageOf = (error: unknown) =>
  error instanceof ModelRefusal ? error.message : 'The connection to the model broke. Please try again.'

function refuseAnswer(response: ServerResponse, error: unknown) {
  const status = error instanceof ModelRefusal ? error.status : 0
  if (status === 401 || status === 403)
    return refuse(response, 403, 'ai_provider_forbidden', messageOf(error))
  if (status === 402 || status === 429) return refuse(response, 429, 'ai_quota_exceeded', messageOf(error))
  refuse(response, 502, 'ai_provider_failed', messageOf(error))
}
