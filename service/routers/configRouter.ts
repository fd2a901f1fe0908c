import { configInputs } from '../../src/contracts/inputs/configInputs.ts'
import { unsendableNames } from '../../src/contracts/inputs/shared.ts'
import type { Database } from '../database/openDatabase.ts'
import { readStored } from '../database/readStored.ts'
import { procedure, router } from '../rpc.ts'

async function readConfig(database: Database, ownerId: string): Promise<Record<string, unknown>> {
  const rows = await database
    .selectFrom('config')
    .selectAll()
    .where('ownerId', '=', ownerId)
    .where('key', 'not in', [...unsendableNames])
    .execute()
  return Object.fromEntries(rows.map((row) => [row.key, readStored(row.valueJson)]))
}

export const configRouter = router({
  get: procedure.query(({ ctx }) => readConfig(ctx.database, ctx.userId)),

  // One row a key: two quick writes of different keys both stay.
  set: procedure.input(configInputs.set).mutation(async ({ ctx, input }) => {
    const row = { ownerId: ctx.userId, key: input.key, valueJson: JSON.stringify(input.value ?? null) }
    await ctx.database
      .insertInto('config')
      .values(row)
      .onConflict((conflict) =>
        conflict.columns(['ownerId', 'key']).doUpdateSet({ valueJson: row.valueJson }),
      )
      .execute()
    return readConfig(ctx.database, ctx.userId)
  }),
})
