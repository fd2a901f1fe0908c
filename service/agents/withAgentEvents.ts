import type { StoredMessage } from '../../src/contracts/ai/conversation.ts'
import type { Database } from '../database/openDatabase.ts'
import { readEvents } from './readEvents.ts'

/** Adds to the answers of agents what they did on their way. */
export async function withAgentEvents(
  database: Database,
  conversationId: string,
  messages: StoredMessage[],
): Promise<StoredMessage[]> {
  const answers = await database
    .selectFrom('conversationMessage')
    .innerJoin('agentTurn', 'agentTurn.id', 'conversationMessage.cloudTurnId')
    .select(['conversationMessage.id', 'agentTurn.id as turnId'])
    .where('conversationMessage.conversationId', '=', conversationId)
    .execute()
  if (answers.length === 0) return messages
  const turnOf = new Map(answers.map(({ id, turnId }) => [id, turnId]))
  return Promise.all(
    messages.map(async (message) => {
      const turnId = turnOf.get(message.id)
      return turnId ? { ...message, agentEvents: await readEvents(database, turnId) } : message
    }),
  )
}
