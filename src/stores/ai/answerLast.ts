import { runInAction } from 'mobx'
import { answerId } from '../../contracts/ai/answerId.ts'
import type { ChatRequest } from '../../contracts/ai/chat.ts'
import { randomUuid } from '../../platform/randomUuid.ts'
import { sleep } from '../../platform/sleep.ts'
import { localDay } from '../../platform/timeZone.ts'
import { translations } from '../../texts/translations.ts'
import { apiClient } from '../../transport/apiClient.ts'
import { ChatRequestError } from '../../transport/chat/ChatRequestError.ts'
import { streamCloudChat } from '../../transport/chat/streamCloudChat.ts'
import { conversationTitleFromText } from '../../transport/chatTexts.ts'
import { notifyCompanionActivity } from '../frame/companionActivity.ts'
import { online } from '../state/online.ts'
import type { AgentHost } from './AgentHost.ts'
import { type AnswerEnd, AnswerRecord } from './AnswerRecord.ts'
import { buildChatMessages } from './buildChatMessages.ts'
import { fetchStored } from './fetchConversation.ts'
import { followAnswer } from './followAnswer.ts'
import { isAnswer, type OpenConversation } from './OpenConversation.ts'
import { noExtras, type Question } from './Question.ts'
import { reportChatError } from './reportChatError.ts'
import { stopInService } from './stopInService.ts'

/** Milliseconds to wait for what the service has of an answer, and until it is asked again. */
const [restPatience, restInterval] = [30_000, 2000]

interface Edit {
  replaces: readonly string[]
  /** The conversation before it. */
  before: Pick<OpenConversation, 'messages' | 'replaces'>
}

interface Asked {
  messageId: string
  edit?: Edit
}

/** Gets an answer to the last question of a conversation, with the settings of the given one. */
export async function answerLast(
  host: AgentHost,
  conversation: OpenConversation,
  question: Question,
  { messageId, edit }: Asked = { messageId: '' },
) {
  const answer = new AnswerRecord()
  const controller = new AbortController()
  const { signal } = controller
  const firstQuestion = conversation.messages.find(({ role }) => role === 'user')
  const title = conversationTitleFromText(firstQuestion?.content ?? '')
  let turnId = randomUuid()
  let isAccepted = false
  const end = (how: AnswerEnd) =>
    runInAction(() => {
      const message = conversation.end(answer, how)
      if (message && answer.hasBegun) conversation.accept()
      return message
    })
  conversation.begin({
    answer,
    abandon: () => controller.abort(),
    async stop() {
      controller.abort()
      end('partial')
      // Also before the head of the answer has arrived: it may be on its way, and the service would write on.
      await stopInService(conversation, turnId, answer.content)
      await replaceByStopped(conversation)
      await findName(host, conversation)
      return true
    },
  })
  try {
    await streamCloudChat(
      await requestOf(conversation, question, turnId),
      {
        ...followAnswer(answer),
        onConversation(id) {
          host.nameConversation(conversation, { id, title })
          // The service has stored the question by then, also if the model refuses it.
          if (conversation.replaces.length === 0) conversation.accept()
        },
        onCloudTurn: (id) => {
          turnId = id
        },
        onAccepted: () => {
          isAccepted = true
        },
      },
      signal,
    )
    const message = end('whole')
    if (!answer.hasBegun) throw new Error(translations.t('ai-answered-nothing'))
    if (message) void suggestFollowups(conversation, message.id, question.model.id)
    notifyCompanionActivity()
  } catch (error) {
    // A stop has kept what was there, and the waiting question goes on waiting.
    if (signal.aborted) return
    const refusal = error instanceof ChatRequestError ? error : undefined
    const code = refusal?.code
    const isLineLost = code === 'chat_timeout' || code === 'connection_lost' || (!isAccepted && !refusal)
    // Before the end, so that a question that is asked meanwhile waits.
    const stored = isLineLost ? await readRest(conversation, answer, turnId, signal) : undefined
    if (signal.aborted) return
    end('partial')
    const isToolGone = code === 'ai_tool_not_found'
    const isModelGone = code === 'ai_model_not_found'
    const asked = isToolGone ? { ...question, tool: null } : question
    if (stored) {
      host.nameConversation(conversation, stored)
      conversation.catchUp(stored)
      conversation.accept()
    } else if (code === 'not_found') host.leaveDeleted(conversation)
    else if (edit && !answer.hasBegun) restore(conversation, asked, messageId, edit)
    else if (code === 'too_large') giveUnsentBack(conversation, asked, { answer, messageId })
    else if (isToolGone || isModelGone || code === 'too_many_answers')
      conversation.giveBack(asked, { answer, messageId })
    else conversation.cutOff()
    // It goes with the next question, or is in the composer, and still wants its tool.
    if (!isAccepted && !stored && conversation === host.conversation) host.selectedAiTool ??= asked.tool
    // Every further question would be refused as well.
    if (isModelGone) void host.reloadChatModels()
    if (refusal?.isWebSearchUnavailable) host.enableWebSearch = false
    if (!stored || stored.lastAnswer === 'cutOff') reportChatError(error)
  }
  window.dispatchEvent(new Event('quenzo:ai-usage-updated'))
  await host.continueAfter(conversation)
}

const requestOf = async (
  { id, messages, replaces }: OpenConversation,
  { model, isThinking, searchesWeb, tool }: Question,
  turnId: string,
): Promise<ChatRequest> => ({
  messages: await buildChatMessages(messages),
  conversationId: id || undefined,
  turnId,
  modelId: model.id || undefined,
  today: localDay(),
  enableThinking: isThinking || undefined,
  enableWebSearch: searchesWeb || undefined,
  aiTool: tool ? { source: tool.source, id: tool.id } : undefined,
  replaces: replaces.length > 0 ? replaces : undefined,
  hasFewConnections: hasFewConnections() || undefined,
})

/** Without HTTP/2, a browser has six connections to a site, and each answer takes one until it ends. */
const hasFewConnections = () =>
  performance
    .getEntriesByType('navigation')
    .some((entry) => entry instanceof PerformanceNavigationTiming && entry.nextHopProtocol === 'http/1.1')

/**
 * Gives back a question that is too large, with those that never arrived: they go along with every further one, which would be
 * refused as well.
 */
function giveUnsentBack(
  conversation: OpenConversation,
  question: Question,
  shown: { answer: AnswerRecord; messageId: string },
) {
  const earlier = conversation.messages.filter(
    ({ id, role, isUnsent }) => role === 'user' && isUnsent && id !== shown.messageId,
  )
  // In one action, as the composer puts each question that it gets before what it has.
  runInAction(() => {
    for (const { id, content: text, extras = noExtras } of earlier)
      conversation.giveBack({ ...question, ...extras, text }, { ...shown, messageId: id })
    conversation.giveBack(question, shown)
  })
}

/** Brings back what an edited question was to replace, with all that belongs to it. Only the new words return. */
function restore(
  conversation: OpenConversation,
  question: Question,
  messageId: string,
  { replaces, before }: Edit,
) {
  const sentAt = conversation.messages.find(({ id }) => id === messageId)?.createdAt.getTime() ?? Date.now()
  runInAction(() => {
    conversation.messages = before.messages
    // If only the connection broke, the service has it nevertheless.
    conversation.replaces = [...before.replaces, messageId]
    conversation.failedEdit = { messageId, sentAt, question, replaces }
    // With the waiting question: sent before the service is asked what became of this one, it would delete its answer.
    conversation.giveAllBack({ ...question, ...noExtras })
  })
}

/**
 * Where only the line was lost, the service writes on. Shows that, and returns the conversation once the answer has ended
 * there. Returns undefined if there is none, or nobody can tell.
 */
async function readRest(
  conversation: OpenConversation,
  answer: AnswerRecord,
  turnId: string,
  signal: AbortSignal,
) {
  let known: string | undefined
  const read = () => fetchStored(conversation, known)
  const readLater = () => sleep(restInterval).then(read)
  while (!signal.aborted) {
    // The line may take a moment to return. Offline, people learn at once that a question can't be sent.
    const reading = online.value ? read().catch(readLater) : read()
    const stored = await Promise.race([reading.catch(() => undefined), sleep(restPatience)])
    known = stored?.version
    const rest = stored?.messages.find((message) => message.id === answerId(turnId))
    if (stored?.runningTurnId !== turnId) return isAnswer(rest) ? stored : undefined
    runInAction(() => {
      // It is stored with a delay.
      if (rest && rest.content.length > answer.content.length) answer.content = rest.content
    })
    await sleep(restInterval)
  }
}

/** A question that was edited is gone, even if the new one was stopped before its answer began. */
async function replaceByStopped({ messages, replaces }: OpenConversation) {
  const question = messages.findLast(({ role }) => role === 'user')
  if (!question || replaces.length === 0) return
  const stopped = { questionId: question.id, replaces: [...replaces] }
  // If it fails, the next question tells the service.
  await apiClient.conversation.replaceQuestions.mutate(stopped).catch(() => {})
}

/** A first question that was stopped before the head of its answer may have arrived all the same, and be in the history. */
async function findName(host: AgentHost, conversation: OpenConversation) {
  if (conversation.id) return
  const stored = await fetchStored(conversation).catch(() => undefined)
  // The next question names it, too.
  if (!stored || conversation.id || conversation.run) return
  host.nameConversation(conversation, stored)
  conversation.refresh(stored.messages)
}

/** Suggestions are no part of the answer: without them, nothing is missing. */
async function suggestFollowups(conversation: OpenConversation, messageId: string, modelId: string) {
  const { id } = conversation
  if (!id) return
  const answered = { id, modelId: modelId || undefined }
  const followups = await apiClient.conversation.followups.mutate(answered).catch(() => [])
  if (followups.length === 0) return
  conversation.update(messageId, (message) => ({ ...message, metadata: { ...message.metadata, followups } }))
}
