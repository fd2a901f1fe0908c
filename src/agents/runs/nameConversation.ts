import type { HarnessId } from '../../contracts/agents/harnesses.ts'
import type { Conversation } from '../../contracts/ai/conversation.ts'
import type { AgentHost } from '../../stores/ai/AgentHost.ts'
import type { OpenConversation } from '../../stores/ai/OpenConversation.ts'
import { apiClient } from '../../transport/apiClient.ts'
import { conversationTitleFromText } from '../../transport/chatTexts.ts'

const created = new WeakMap<OpenConversation, Promise<Pick<Conversation, 'id' | 'title'>>>()

/** Creates a new conversation in the service, once: its first question may be stopped and another one asked before the answer. */
export async function nameConversation(
  host: AgentHost,
  conversation: OpenConversation,
  text: string,
  runtime: HarnessId,
): Promise<string> {
  if (conversation.id) return conversation.id
  const title = conversationTitleFromText(text) || undefined
  const creating = created.get(conversation) ?? apiClient.agentRun.createConversation.mutate({ title })
  created.set(conversation, creating)
  try {
    host.nameConversation(conversation, await creating, runtime)
  } finally {
    created.delete(conversation)
  }
  return conversation.id
}
