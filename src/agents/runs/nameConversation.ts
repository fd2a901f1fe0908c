import type { HarnessId } from '../../contracts/agents/harnesses.ts'
import type { Conversation } from '../../contracts/ai/conversation.ts'
import type { AgentHost } from '../../stores/ai/AgentHost.ts'
import { fetchStored } from '../../stores/ai/fetchConversation.ts'
import type { OpenConversation } from '../../stores/ai/OpenConversation.ts'
import { apiClient } from '../../transport/apiClient.ts'
import { conversationTitleFromText } from '../../transport/chatTexts.ts'
import { errorCode } from '../../transport/errorCode.ts'

type Named = Pick<Conversation, 'id' | 'title'>

const naming = new WeakMap<OpenConversation, Promise<Named>>()

/** Creates a new conversation in the service, once: its first question may be stopped and another one asked before the answer. */
export async function nameConversation(
  host: AgentHost,
  conversation: OpenConversation,
  text: string,
  runtime: HarnessId,
): Promise<string> {
  if (conversation.id) return conversation.id
  const named = naming.get(conversation) ?? findOrCreate(conversation, text)
  naming.set(conversation, named)
  try {
    host.nameConversation(conversation, await named, runtime)
  } finally {
    naming.delete(conversation)
  }
  return conversation.id
}

/** Whether a question failed because its conversation was deleted elsewhere. The computer may have been removed instead. */
export async function isDeleted(conversation: OpenConversation, error: unknown): Promise<boolean> {
  if (errorCode(error) !== 'NOT_FOUND' || !conversation.id) return false
  return fetchStored(conversation).then(
    () => false,
    (failure) => errorCode(failure) === 'NOT_FOUND',
  )
}

async function findOrCreate(conversation: OpenConversation, text: string): Promise<Named> {
  // Its first question was for the cloud, and was stopped before the service had named it.
  const stored = conversation.sentQuestions.length > 0 ? await fetchStored(conversation) : undefined
  const title = conversationTitleFromText(text) || undefined
  return stored ?? apiClient.agentRun.createConversation.mutate({ title })
}
