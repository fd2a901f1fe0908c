import { apiClient } from '../../transport/apiClient.ts'
import { OpenConversation } from './OpenConversation.ts'
import { fromStoredMessage } from './storedMessage.ts'

/** A conversation as the service has stored it. */
export async function fetchConversation(id: string): Promise<OpenConversation> {
  const { messages, ...row } = await apiClient.conversation.get.query({ id })
  return new OpenConversation({ ...row, messages: messages.map(fromStoredMessage) })
}
