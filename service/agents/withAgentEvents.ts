import { sql } from 'kysely'
import type { StoredMessage } from '../../src/contracts/ai/conversation.ts'
import type { Database } from '../database/openDatabase.ts'
import { readNewestEvents } from './readEvents.ts'

/** Bytes of all events of a conversation. Older ones are left out: its answers say what came of them. */
const longestActivity = 50_000_000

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
  const events = await readNewestEvents(database, [...turnOf.values()], longestActivity)
  const eventsOf = Map.groupBy(events, ({ turnId }) => turnId)
  return messages.map((message) => {
    const turnId = turnOf.get(message.id)
    return turnId ? { ...message, agentEvents: eventsOf.get(turnId) ?? [] } : message
  })
}

/** The place of the last event of a conversation. They can have megabytes, and are only ever added to. */
export async function findLastEvent(database: Database, conversationId: string): Promise<number | null> {
  const last = await database
    .selectFrom('conversationMessage')
    .innerJoin('agentEvent', 'agentEvent.turnId', 'conversationMessage.cloudTurnId')
    .select(sql<number | null>`max(agentEvent.rowid)`.as('place'))
    .where('conversationId', '=', conversationId)
    .executeTakeFirst()
  return last?.place ?? null
}
