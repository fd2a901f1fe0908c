import { randomUUID } from 'node:crypto'
import type { IncomingMessage, ServerResponse } from 'node:http'
import { TRPCError } from '@trpc/server'
import type { AiTool } from '../../../src/contracts/ai/tools.ts'
import { awardSparks } from '../../companion/awardSparks.ts'
import type { Database } from '../../database/openDatabase.ts'
import type { FileStore } from '../../files/FileStore.ts'
import { readLongBody } from '../../http/answers.ts'
import { logError } from '../../http/logError.ts'
import { parseJson } from '../../http/parseJson.ts'
import { findModelFor, type ModelSettings } from '../models/findModels.ts'
import { findOrRefuse } from '../models/findOrRefuse.ts'
import type { ModelServer } from '../models/ModelServer.ts'
import { refuse, sendEvents } from '../sendEvents.ts'
import { stopFollowups } from '../suggestFollowups.ts'
import { findTool } from '../tools.ts'
import { isAsked } from './answerPosition.ts'
import { answerQuestion } from './answerQuestion.ts'
import { type ChatQuestion, chatRequest } from './chatRequest.ts'
import { runningTurns } from './RunningTurns.ts'
import { readContext } from './readContext.ts'
import { replaceOnceAnswered } from './replaceOnceAnswered.ts'
import { canSearchWeb, requestTools } from './requestTools.ts'
import { StoredAnswer } from './StoredAnswer.ts'
import { type StoredQuestions, storeQuestions } from './storeQuestions.ts'
import { systemPrompt } from './systemPrompt.ts'

export interface Chat {
  database: Database
  files: FileStore
  settings: ModelSettings
}

const longestRequest = 32 * 1024 ** 2

/** Milliseconds between two looks whether the conversation of an answer without a reader still exists. */
const deletionInterval = 1000

/** POST /api/chat: stores a question and streams its answer. */
export async function answerChat(
  chat: Chat,
  ownerId: string,
  request: IncomingMessage,
  response: ServerResponse,
) {
  const body = await readLongBody(request, longestRequest)
  if (body === undefined) return refuse(response, 413, 'too_large', 'This question is too large to send.')
  const question = parseJson(body, chatRequest)
  if (!question) return refuse(response, 400, 'invalid_request', 'This question cannot be read.')

  const browser = question.hasFewConnections ? request.headers.cookie : undefined
  if (browser && runningTurns.hasTooMany(browser)) {
    return refuse(response, 409, 'too_many_answers', 'Wait for one of the answers that are being written.')
  }

  const { database, files } = chat
  const model = await findOrRefuse({ ...chat, userId: ownerId }, question.modelId, response)
  if (!model) return
  const chosenTool = question.aiTool && (await findTool(database, ownerId, question.aiTool.id))
  if (question.aiTool && !chosenTool)
    return refuse(response, 404, 'ai_tool_not_found', 'This tool does not exist.')

  if (question.enableWebSearch && !(await canSearchWeb(database, ownerId))) {
    return refuse(response, 409, 'web_search_unavailable', 'No search provider is set up.')
  }

  stopFollowups(ownerId)
  const stored = await storeQuestions({ database, files, ownerId }, question).catch((error) => {
    if (error instanceof TRPCError) return error
    throw error
  })
  if (stored instanceof TRPCError) {
    const isTooLong = stored.code === 'PAYLOAD_TOO_LARGE'
    return refuse(response, isTooLong ? 413 : 404, isTooLong ? 'too_large' : 'not_found', stored.message)
  }
  // A question that is asked again keeps its tool.
  const tool = chosenTool ?? (stored.toolId ? await findTool(database, ownerId, stored.toolId) : undefined)
  await streamAnswer({ chat, ownerId, question, model, tool, stored, browser }, response)
}

interface Asked {
  chat: Chat
  ownerId: string
  question: ChatQuestion
  model: ModelServer
  tool: AiTool | undefined
  stored: StoredQuestions
  /** Set if it has few connections. */
  browser: string | undefined
}

/** Asks the model, stores its answer, and ends when that has ended. */
async function streamAnswer(
  { chat, ownerId, question, model, tool, stored, browser }: Asked,
  response: ServerResponse,
) {
  const { database, files, settings } = chat
  const { conversationId, questionId, replaces } = stored
  const { turnId: cloudTurnId = randomUUID(), today = new Date().toDateString() } = question
  response.setHeader('x-conversation-id', conversationId)
  response.setHeader('x-cloud-turn-id', cloudTurnId)

  const { vision } = model.capabilities
  const tools = await requestTools({ ...chat, ownerId }, model, {
    readsNotes: true,
    draws: true,
    searchesWeb: question.enableWebSearch === true,
    today,
  })
  const seer = vision ? undefined : await findModelFor(database, ownerId, 'vision', settings)
  const place = { database, conversationId, questionId }
  const source = { ...place, files, ownerId, replaces, canSee: vision === true, seer }
  const controller = new AbortController()
  const answer = new StoredAnswer(place, cloudTurnId)
  const { signal } = controller
  const isThinking = question.enableThinking === true
  const events = async function* () {
    const context = await readContext({ ...source, signal })
    const messages = [{ role: 'system' as const, content: systemPrompt(today, tool) }, ...context]
    yield* answerQuestion(model, { messages, tools, isThinking, signal }, answer)
    answer.isWhole = true
    if (signal.aborted || !answer.hasBegun) return
    await database
      .transaction()
      .execute((transaction) => awardSparks(transaction, ownerId, 'AI_ANSWERED', cloudTurnId))
  }
  const answered = replaceOnceAnswered(database, stored, events(), answer, signal)
  // Browsers repeat requests whose connection broke before the head of the answer.
  await runningTurns.stop(ownerId, cloudTurnId)
  const ended = sendEvents(answered, response, controller, { isStored: true }).finally(async () => {
    // The conversation may have been deleted meanwhile.
    await answer.save().catch((error) => console.error('An answer was not stored:', error))
    runningTurns.end(turn)
  })
  const stop = () => {
    controller.abort()
    return ended
  }
  const settle = () => (answer.hasBegun ? answer.save() : stop())
  const turn = { id: cloudTurnId, ownerId, conversationId, questionId, stop, settle, browser }
  runningTurns.begin(turn)
  // Nobody comes back for an answer in a conversation that was deleted, before its reader left or after.
  const stopIfDeleted = async () => {
    if (!(await isAsked(place))) controller.abort()
  }
  response.once('close', () => {
    turn.browser = undefined
    const watch = setInterval(() => stopIfDeleted().catch(logError), deletionInterval)
    void ended.finally(() => clearInterval(watch))
  })
  await ended
}
