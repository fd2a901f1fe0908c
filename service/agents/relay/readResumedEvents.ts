import type { DurableAgentEvent } from '../../../src/contracts/agents/agentEvent.ts'
import type { Database } from '../../database/openDatabase.ts'

const day = 24 * 60 * 60_000

/** Events that are read and sent together. The longest ones fit into what may wait for a connection. */
const together = 50

/**
 * What somebody who was away may have missed: all events of remote turns that run, and the ends of recent ones. Reads a
 * few at a time: all of them can be gigabytes.
 */
export async function* readResumedEvents(
  database: Database,
  userId: string,
): AsyncGenerator<DurableAgentEvent[]> {
  const turns = await database
    .selectFrom('agentTurn')
    .select(['id', 'endJson'])
    .where('ownerId', '=', userId)
    .where('isRemote', '=', 1)
    .where((is) => is.or([is('endedAt', 'is', null), is('endedAt', '>', Date.now() - day)]))
    .orderBy('createdAt')
    .execute()
  for (const { id, endJson } of turns) {
    if (endJson) yield [JSON.parse(endJson)]
    else yield* readTurn(database, id)
  }
}

async function* readTurn(database: Database, turnId: string): AsyncGenerator<DurableAgentEvent[]> {
  let through = 0
  while (true) {
    const rows = await database
      .selectFrom('agentEvent')
      .select(['sequence', 'eventJson'])
      .where('turnId', '=', turnId)
      .where('sequence', '>', through)
      .orderBy('sequence')
      .limit(together)
      .execute()
    const last = rows.at(-1)
    if (!last) return
    through = last.sequence
    yield rows.map(({ eventJson }) => JSON.parse(eventJson))
  }
}
