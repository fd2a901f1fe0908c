import { apiClient } from '../../transport/apiClient.ts'
import { OpenConversation } from './OpenConversation.ts'
import { fromStoredMessage } from './storedMessage.ts'

/** A conversation as the service has stored it. Without its messages if it still is the known version. */
export async function fetchConversation(id: string, known?: string): Promise<OpenConversation> {
  const { messages, ...row } = await apiClient.conversation.get.query({ id, known })
  return new OpenConversation({ ...row, messages: messages.map(fromStoredMessage) })
}

/** The same for an open one, also if the connection broke before its name arrived. */
export async function fetchStored(
  { id, messages: [first] }: OpenConversation,
  known?: string,
): Promise<OpenConversation | undefined> {
  if (id) return fetchConversation(id, known)
  if (!first) return undefined
  const listed = await apiClient.conversation.list.query()
  // New ones are on top, below the pinned ones.
  const newest = listed.find(({ isPinned }) => !isPinned)
  const stored = newest && (await fetchConversation(newest.id))
  return stored?.messages.some((message) => message.id === first.id) ? stored : undefined
}
