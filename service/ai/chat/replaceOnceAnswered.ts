import type { ChatStreamEvent } from '../../../src/contracts/ai/chat.ts'
import type { Database } from '../../database/openDatabase.ts'
import { removeQuestions, replaceQuestions } from './replaceQuestions.ts'
import type { StoredAnswer } from './StoredAnswer.ts'
import type { StoredQuestions } from './storeQuestions.ts'

/**
 * Passes on an answer. With its first word an edited question takes the place of the old one: a provider that refuses it
 * leaves the conversation as it was.
 */
export async function* replaceOnceAnswered(
  database: Database,
  { conversationId, replaces, added }: StoredQuestions,
  events: AsyncGenerator<ChatStreamEvent>,
  answer: StoredAnswer,
  signal: AbortSignal,
): AsyncGenerator<ChatStreamEvent> {
  let isAnswered = false
  try {
    for await (const event of events) {
      if (!isAnswered && answer.hasBegun) {
        await replaceQuestions(database, conversationId, replaces)
        isAnswered = true
      }
      yield event
    }
  } finally {
    // One that was stopped goes on with the user's next question.
    const isRefused = !isAnswered && !signal.aborted
    if (isRefused && replaces.length > 0) await removeQuestions(database, conversationId, added)
  }
}
