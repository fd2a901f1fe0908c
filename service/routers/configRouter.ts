import { TRPCError } from '@trpc/server'
import { sql } from 'kysely'
import type { z } from 'zod'
import { isObject } from '../../src/contracts/isObject.ts'
import { configInputs } from '../../src/contracts/settings/configInputs.ts'
import { unsendableNames } from '../../src/contracts/unsendableNames.ts'
import { isAdministrator } from '../accounts/administrators.ts'
import { changeWorkspaceSetting } from '../administration/changeWorkspaceSetting.ts'
import { isWorkspaceKey, readWorkspaceSettings } from '../administration/workspaceSettings.ts'
import { hasChatModel, type ModelSettings } from '../ai/models/findModels.ts'
import type { Database } from '../database/openDatabase.ts'
import { readStored } from '../database/readStored.ts'
import { mayBeCalled } from '../http/mayBeCalled.ts'
import { procedure, router } from '../rpc.ts'

interface Caller {
  database: Database
  settings: ModelSettings
  userId: string
}

async function readOwnConfig(database: Database, ownerId: string): Promise<Record<string, unknown>> {
  const rows = await database
    .selectFrom('config')
    .selectAll()
    .where('ownerId', '=', ownerId)
    .where('key', 'not in', [...unsendableNames])
    .execute()
  return Object.fromEntries(rows.map((row) => [row.key, readStored(row.valueJson)]))
}

/** Bytes of somebody's settings with their names. Each page and each change reads all of them. */
const longestSettings = 1_000_000

const storeSetting = (
  database: Database,
  ownerId: string,
  { key, value, options }: z.output<typeof configInputs.set>,
) =>
  database.transaction().execute(async (transaction) => {
    const stored = options && (await readOwnConfig(transaction, ownerId))[key]
    const valueJson = JSON.stringify((stored ? withOptions(stored, value, options) : value) ?? null)
    const { size } = await transaction
      .selectFrom('config')
      .select(sql<number>`total(octet_length(key) + octet_length(valueJson))`.as('size'))
      .where('ownerId', '=', ownerId)
      .where('key', '!=', key)
      .executeTakeFirstOrThrow()
    if (size + Buffer.byteLength(key + valueJson) > longestSettings) {
      throw new TRPCError({ code: 'BAD_REQUEST', message: 'Your settings are too long to be stored.' })
    }
    await transaction
      .insertInto('config')
      .values({ ownerId, key, valueJson })
      .onConflict((conflict) => conflict.columns(['ownerId', 'key']).doUpdateSet({ valueJson }))
      .execute()
  })

/** Options that are not stored yet come along: the desktop application expects all of its own. */
const withOptions = (stored: unknown, value: unknown, options: string[] = []) =>
  isObject(stored) && isObject(value)
    ? {
        ...value,
        ...stored,
        ...Object.fromEntries(Object.entries(value).filter(([name]) => options.includes(name))),
      }
    : value

/** Workspace settings that are visible to all users. The others can contain secrets. */
const shownToAll = ['customTitle', 'customBackgroundUrl'] as const

async function readConfig({ database, settings, userId }: Caller): Promise<Record<string, unknown>> {
  // Clients ask whether there is one, and show what needs it.
  const hasModel = await hasChatModel(database, userId, settings)
  const own = { ...(await readOwnConfig(database, userId)), mainModelId: hasModel ? 1 : null }
  if (await isAdministrator(database, userId)) return { ...own, ...(await readWorkspaceSettings(database)) }
  return { ...(await readWorkspaceSettings(database, shownToAll)), ...own }
}

export const configRouter = router({
  get: procedure.query(({ ctx }) => readConfig(ctx)),

  // One row per key, so that concurrent writes of different keys don't conflict.
  set: procedure.input(configInputs.set).mutation(async ({ ctx, input }) => {
    const { key, value } = input
    if (isWorkspaceKey(key) && (await isAdministrator(ctx.database, ctx.userId))) {
      await changeWorkspaceSetting(ctx, key, value)
      return readConfig(ctx)
    }
    if (key === 'webhookEndpoint' && value && !(await mayBeCalled(String(value), ctx.settings))) {
      throw new TRPCError({ code: 'BAD_REQUEST', message: 'Enter the HTTPS address of a public server.' })
    }
    await storeSetting(ctx.database, ctx.userId, input)
    return readConfig(ctx)
  }),
})
