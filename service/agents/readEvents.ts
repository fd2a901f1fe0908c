import { sql } from 'kysely'
import type { DurableAgentEvent } from '../../src/contracts/agents/agentEvent.ts'
import type { Database } from '../database/openDatabase.ts'

export async function readEvents(
  database: Database,
  turnId: string,
  type?: DurableAgentEvent['type'],
  /** Bytes. What comes later is left out. */
  most = Number.MAX_SAFE_INTEGER,
): Promise<DurableAgentEvent[]> {
  const query = database
    .selectFrom('agentEvent')
    .select(['eventJson', 'sequence'])
    .select(sql<number>`sum(octet_length(eventJson)) OVER (ORDER BY sequence)`.as('bytes'))
    .where('turnId', '=', turnId)
  const events = type ? query.where('type', '=', type) : query
  const rows = await database
    .selectFrom(events.as('events'))
    .select('eventJson')
    .where('bytes', '<=', most)
    .orderBy('sequence')
    .execute()
  return rows.map(({ eventJson }) => JSON.parse(eventJson))
}
