import { type Log, stopTurn } from './turnEvents.ts'

/** With the agents that work in them: those who follow these would wait for ever. */
export async function deleteConversations(log: Log, ownerId: string, ids: readonly string[]) {
  const { database } = log
  const running = await database
    .selectFrom('agentTurn')
    .selectAll()
    .where('ownerId', '=', ownerId)
    .where('conversationId', 'in', ids)
    .where('endedAt', 'is', null)
    .execute()
  for (const turn of running) await stopTurn(log, turn)
  await database.deleteFrom('conversation').where('ownerId', '=', ownerId).where('id', 'in', ids).execute()
}
