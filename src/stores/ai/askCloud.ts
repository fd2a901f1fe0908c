import { runInAction } from 'mobx'
import type { ChatFilePart } from '../../contracts/ai/chat.ts'
import { translations } from '../../texts/translations.ts'
import { apiClient } from '../../transport/apiClient.ts'
import { ChatRequestError } from '../../transport/chat/ChatRequestError.ts'
import { streamCloudChat } from '../../transport/chat/streamCloudChat.ts'
import { conversationTitleFromText, refersToImage } from '../../transport/chatTexts.ts'
import { notifyCompanionActivity } from '../frame/companionActivity.ts'
import { RootStore } from '../RootStore.ts'
import { ToastPlugin } from '../toasts/Toast.ts'
import type { AgentHost } from './AgentHost.ts'
import { AnswerRecord } from './AnswerRecord.ts'
import { buildChatMessages } from './buildChatMessages.ts'
import type { ChatMessage } from './ChatMessage.ts'
import { followAnswer } from './followAnswer.ts'
import type { OpenConversation } from './OpenConversation.ts'
import { noExtras, type Question } from './Question.ts'
import { reportChatError } from './reportChatError.ts'

/** Asks the service. Never rejects: a question that did not arrive stays in the conversation, and goes with the next. */
export async function askCloud(
  host: AgentHost,
  conversation: OpenConversation,
  question: Question,
  replaced?: readonly ChatMessage[],
) {
  const { text, systemPrompt, images, references, notes } = question
  const canSee = question.model.supportsVision
  const time = Date.now()
  const unsent = { metadata: {}, isUnsent: true, createdAt: new Date(time) }
  const message: ChatMessage = {
    ...unsent,
    id: `u-${time}`,
    role: 'user',
    content: text || translations.t('describe-this-image'),
    extras: {
      images: canSee ? [...images, ...earlierImage(conversation, question)] : [],
      references,
      notes,
      files: [],
    },
  }
  if (systemPrompt) conversation.add({ ...unsent, id: `sys-${time}`, role: 'system', content: systemPrompt })
  conversation.add(message)
  await answerLast(host, conversation, question, { messageId: message.id, replaced })
}

/** Asks a question in other words. They replace it and all after it, once they have an answer. */
export async function askEdited(
  host: AgentHost,
  conversation: OpenConversation,
  edited: ChatMessage,
  question: Question,
) {
  const { messages } = conversation
  if (!edited.isUnsent) conversation.replaceFrom = edited.id
  conversation.messages = messages.slice(0, messages.indexOf(edited))
  await askCloud(host, conversation, question, edited.isUnsent ? undefined : messages)
}

interface Asked {
  messageId: string
  /** The conversation before a question was edited. */
  replaced?: readonly ChatMessage[]
}

/** Gets an answer to the last question of a conversation, with the settings of the given one. */
export async function answerLast(
  host: AgentHost,
  conversation: OpenConversation,
  question: Question,
  { messageId, replaced }: Asked = { messageId: '' },
) {
  const answer = new AnswerRecord()
  const controller = new AbortController()
  const { signal } = controller
  const firstQuestion = conversation.messages.find(({ role }) => role === 'user')
  const title = conversationTitleFromText(firstQuestion?.content ?? '')
  let kept: ChatMessage | undefined
  let cloudTurnId = ''
  let isAccepted = false
  conversation.begin({
    answer,
    abandon: () => controller.abort(),
    async stop() {
      controller.abort()
      conversation.end(answer, 'partial')
      await persistPartial(conversation, cloudTurnId, answer.content)
      return true
    },
  })
  try {
    await streamCloudChat(
      {
        messages: buildChatMessages(conversation.messages),
        conversationId: conversation.id || undefined,
        modelId: question.model.id || undefined,
        enableThinking: question.isThinking || undefined,
        enableWebSearch: question.searchesWeb || undefined,
        aiTool: question.tool ? { source: question.tool.source, id: question.tool.id } : undefined,
        replaceFrom: conversation.replaceFrom,
      },
      {
        ...followAnswer(answer),
        onConversation: (id) => host.nameConversation(conversation, { id, title }),
        onCloudTurn: (id) => {
          cloudTurnId = id
        },
        onAccepted: () => {
          isAccepted = true
          if (!conversation.replaceFrom) conversation.accept()
        },
      },
      signal,
    )
    kept = conversation.end(answer, 'whole')
    if (!kept?.content) throw new Error(translations.t('ai-answered-nothing'))
    void suggestFollowups(conversation, kept.id)
    notifyCompanionActivity()
  } catch (error) {
    // A stop has kept what was there, and the waiting question goes on waiting.
    if (signal.aborted) return
    kept ??= conversation.end(answer, 'partial')
    const isToolGone = error instanceof ChatRequestError && error.code === 'ai_tool_not_found'
    const asked = isToolGone ? { ...question, tool: null } : question
    if (replaced && !kept) restore(conversation, asked, messageId, replaced)
    else if (isToolGone) conversation.giveBack(asked, { answer, messageId })
    // The next question takes this one along, which still wants its tool.
    else if (!isAccepted && conversation === host.conversation) host.selectedAiTool ??= question.tool
    reportChatError(error)
  }
  window.dispatchEvent(new Event('quenzo:ai-usage-updated'))
  await host.continueAfter(conversation)
}

/** Brings back what an edited question was to replace, with all that belongs to it. Only the new words return. */
function restore(
  conversation: OpenConversation,
  question: Question,
  messageId: string,
  replaced: readonly ChatMessage[],
) {
  runInAction(() => {
    conversation.messages = [...replaced]
    // If only the connection broke, the service has them nevertheless.
    conversation.replaceFrom = messageId
    conversation.giveBack({ ...question, ...noExtras })
  })
}

async function persistPartial({ id }: OpenConversation, cloudTurnId: string, content: string) {
  if (!id || !cloudTurnId) return
  try {
    await apiClient.conversation.persistPartial.mutate({ id, cloudTurnId, content })
  } catch {
    RootStore.Get(ToastPlugin).error(translations.t('save-interrupted-response-failed'))
  }
}

/** The last picture that the model drew, if the question is about it. */
function earlierImage({ messages }: OpenConversation, { text, images }: Question): ChatFilePart[] {
  const last = messages.findLast(({ metadata }) => metadata.generatedImage)
  const image = last?.metadata.generatedImage
  if (!image || images.length > 0 || !refersToImage(text, last === messages.at(-1))) return []
  const { attachmentId, mediaType } = image
  return [{ type: 'file', mediaType, filename: 'generated-image', url: `quenzo-attachment:${attachmentId}` }]
}

/** Suggestions are no part of the answer: without them, nothing is missing. */
async function suggestFollowups(conversation: OpenConversation, messageId: string) {
  if (!conversation.id) return
  const followups = await apiClient.conversation.followups.mutate({ id: conversation.id }).catch(() => [])
  if (followups.length === 0) return
  conversation.update(messageId, (message) => ({ ...message, metadata: { ...message.metadata, followups } }))
}
