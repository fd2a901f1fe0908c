import type { ChatStreamEvent } from '../../../src/contracts/ai/chat.ts'
import type { Database } from '../../database/openDatabase.ts'
import { removeMessages, type StoredQuestions } from './storeQuestions.ts'

/**
 * Passes on an answer. With its first word an edited question takes the place of the old one: a provider that refuses it
 * leaves the conversation as it was.
 */
export async function* replaceOnceAnswered(
  database: Database,
  { conversationId, replaced, added }: StoredQuestions,
  events: AsyncGenerator<ChatStreamEvent>,
  signal: AbortSignal,
): AsyncGenerator<ChatStreamEvent> {
  let isAnswered = false
  try {
    for await (const event of events) {
      const isBlank = event.type === 'text-delta' && !event.delta.trim()
      if (!isAnswered && !isBlank) await removeMessages(database, conversationId, replaced)
      isAnswered ||= !isBlank
      yield event
    }
  } finally {
    // One that was stopped goes on with the user's next question.
    const isRefused = !isAnswered && !signal.aborted
    if (isRefused && replaced.length > 0) await removeMessages(database, conversationId, added)
  }
}
