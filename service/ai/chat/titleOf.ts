import { conversationTitle } from '../../../src/contracts/ai/conversationTitle.ts'
import type { SentMessage } from './chatRequest.ts'

/** Names a new conversation after its first question, as the client does meanwhile. */
export function titleOf(messages: readonly Pick<SentMessage, 'role' | 'parts'>[]): string {
  const first = messages.find(({ role }) => role === 'user')
  return conversationTitle(first?.parts.map((part) => (part.type === 'text' ? part.text : '')).join('') ?? '')
}
