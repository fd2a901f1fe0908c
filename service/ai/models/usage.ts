import { sql } from 'kysely'
import type { AiUsageReport } from '../../../src/contracts/ai/models.ts'
import type { Database } from '../../database/openDatabase.ts'

const thisMonth = () => new Date().toISOString().slice(0, 'YYYY-MM'.length)

interface Use {
  provider: string
  model: string
  feature: string
  tokens: number
}

/** Adds a call to the sums of the month. Its text is kept nowhere. */
export async function countUse(database: Database, ownerId: string, use: Use) {
  await database
    .insertInto('aiUsage')
    .values({ ...use, ownerId, period: thisMonth(), requests: 1 })
    .onConflict((conflict) =>
      conflict.columns(['ownerId', 'period', 'provider', 'model', 'feature']).doUpdateSet({
        requests: sql`requests + 1`,
        tokens: sql`tokens + excluded.tokens`,
      }),
    )
    .execute()
}

export async function readUsage(database: Database, ownerId: string): Promise<AiUsageReport> {
  const period = thisMonth()
  const rows = await database
    .selectFrom('aiUsage')
    .select(['provider', 'model', 'feature', 'tokens', 'requests'])
    .where('ownerId', '=', ownerId)
    .where('period', '=', period)
    .orderBy('tokens', 'desc')
    .execute()
  return {
    period,
    tokens: rows.reduce((sum, { tokens }) => sum + tokens, 0),
    requests: rows.reduce((sum, { requests }) => sum + requests, 0),
    breakdown: rows.map(({ requests: _, ...row }) => row),
  }
}
