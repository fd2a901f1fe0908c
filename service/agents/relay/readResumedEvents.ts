import type { DurableAgentEvent } from '../../../src/contracts/agents/agentEvent.ts'
import type { Database } from '../../database/openDatabase.ts'
import { readEvents } from '../readEvents.ts'

const day = 24 * 60 * 60_000

/** What somebody who was away may have missed: all events of remote turns that run, and the ends of recent ones. */
export async function readResumedEvents(database: Database, userId: string): Promise<DurableAgentEvent[][]> {
  const turns = await database
    .selectFrom('agentTurn')
    .select(['id', 'endJson'])
    .where('ownerId', '=', userId)
    .where('isRemote', '=', 1)
    .where((is) => is.or([is('endedAt', 'is', null), is('endedAt', '>', Date.now() - day)]))
    .orderBy('createdAt')
    .execute()
  return Promise.all(
    turns.map(({ id, endJson }) => (endJson ? [JSON.parse(endJson)] : readEvents(database, id))),
  )
}
