import { sql } from 'kysely'
import type { DurableAgentEvent } from '../../src/contracts/agents/agentEvent.ts'
import { listed } from '../database/listed.ts'
import type { Database } from '../database/openDatabase.ts'

/** Events of these turns in order: the newest, up to this number of bytes. */
export async function readNewestEvents(
  database: Database,
  turnIds: string[],
  most: number,
  type?: DurableAgentEvent['type'],
): Promise<DurableAgentEvent[]> {
  let sizes = database
    .selectFrom('agentEvent')
    .innerJoin(listed(turnIds), 'listed.value', 'turnId')
    // Without their texts, which SQLite would copy to add up their sizes.
    .select([
      sql<number>`agentEvent.rowid`.as('place'),
      sql<number>`sum(octet_length(eventJson)) OVER (ORDER BY agentEvent.rowid DESC)`.as('bytes'),
    ])
  if (type) sizes = sizes.where('type', '=', type)
  const rows = await database
    .selectFrom(sizes.as('sizes'))
    .innerJoin('agentEvent', (join) => join.on(sql<boolean>`agentEvent.rowid = place`))
    .select('eventJson')
    .where('bytes', '<=', most)
    .orderBy('sequence')
    .execute()
  return rows.map(({ eventJson }) => JSON.parse(eventJson))
}
