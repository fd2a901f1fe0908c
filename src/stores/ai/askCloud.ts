import type { ChatFilePart } from '../../contracts/ai/chat.ts'
import { withoutQuestions } from '../../contracts/ai/withoutQuestions.ts'
import { translations } from '../../texts/translations.ts'
import { refersToImage } from '../../transport/chatTexts.ts'
import type { AgentHost } from './AgentHost.ts'
import { answerLast } from './answerLast.ts'
import type { OpenConversation } from './OpenConversation.ts'
import { joinQuestions, type Question } from './Question.ts'

/** Asks the service. Never rejects: a question that did not arrive stays in the conversation, and goes with the next. */
export async function askCloud(host: AgentHost, conversation: OpenConversation, question: Question) {
  const { failedEdit } = conversation
  if (failedEdit?.question.text === question.text) {
    // The same words again are still meant for the place of the old ones.
    const edited = joinQuestions({ ...failedEdit.question, text: '' }, question)
    return askInstead(host, conversation, edited, failedEdit.replaces)
  }
  conversation.failedEdit = undefined
  await answerLast(host, conversation, question, { messageId: addQuestion(conversation, question) })
}

/** Asks a question in the place of others, which are gone once it has an answer. */
export async function askInstead(
  host: AgentHost,
  conversation: OpenConversation,
  question: Question,
  replaces: readonly string[],
) {
  const { messages, replaces: earlier } = conversation
  const before = { messages, replaces: earlier }
  conversation.failedEdit = undefined
  conversation.replaces = [...earlier, ...replaces]
  conversation.messages = withoutQuestions(messages, replaces)
  const messageId = addQuestion(conversation, question)
  await answerLast(host, conversation, question, { messageId, edit: { replaces, before } })
}

/** Shows a question, and returns its id. */
function addQuestion(conversation: OpenConversation, question: Question): string {
  const { text, systemPrompt, images, references, notes } = question
  const time = Date.now()
  const unsent = { metadata: {}, isUnsent: true, createdAt: new Date(time) }
  if (systemPrompt) conversation.add({ ...unsent, id: `sys-${time}`, role: 'system', content: systemPrompt })
  conversation.add({
    ...unsent,
    id: `u-${time}`,
    role: 'user',
    content: text || translations.t('describe-this-image'),
    extras: {
      images: [...images, ...earlierImage(conversation, question)],
      references,
      notes,
      files: [],
    },
  })
  return `u-${time}`
}

/** The last picture that the model drew, if the question is about it. */
function earlierImage({ messages }: OpenConversation, { text, images, model }: Question): ChatFilePart[] {
  const last = messages.findLast(({ metadata }) => metadata.generatedImages)
  const image = last?.metadata.generatedImages?.at(-1)
  const canSee = model.supportsVision !== false
  if (!image || !canSee || images.length > 0 || !refersToImage(text, last === messages.at(-1))) return []
  const { attachmentId, mediaType } = image
  return [{ type: 'file', mediaType, filename: 'generated-image', url: `quenzo-attachment:${attachmentId}` }]
}
