import type { DurableAgentEvent } from '../../src/contracts/agents/agentEvent.ts'
import type { Database } from '../database/openDatabase.ts'

export async function readEvents(
  database: Database,
  turnId: string,
  type?: DurableAgentEvent['type'],
): Promise<DurableAgentEvent[]> {
  const query = database
    .selectFrom('agentEvent')
    .select('eventJson')
    .where('turnId', '=', turnId)
    .orderBy('sequence')
  const rows = await (type ? query.where('type', '=', type) : query).execute()
  return rows.map(({ eventJson }) => JSON.parse(eventJson))
}
