import { randomUUID } from 'node:crypto'
import { isDeepStrictEqual } from 'node:util'
import { TRPCError } from '@trpc/server'
import { sql } from 'kysely'
import type { z } from 'zod'
import type { aiKeyInputs } from '../../../src/contracts/ai/aiInputs.ts'
import type { AiOverview } from '../../../src/contracts/ai/models.ts'
import type { Database } from '../../database/openDatabase.ts'
import { demoConnection } from './demo/demoModels.ts'

const sealed = (key: string) => sql<string>`seal(${key})`

/** All connections of a user, without the keys. Procedures that change one return all of them. */
export async function readOverview(
  database: Database,
  ownerId: string,
  { hasDemoModel }: { hasDemoModel: boolean },
): Promise<AiOverview> {
  const connections = await database
    .selectFrom('aiConnection')
    .select(['id', 'name', 'provider', 'baseURL', 'enabled'])
    .where('ownerId', '=', ownerId)
    .orderBy('createdAt')
    .execute()
  const models = await database
    .selectFrom('aiModel')
    .innerJoin('aiConnection', 'aiConnection.id', 'aiModel.connectionId')
    .selectAll('aiModel')
    .where('ownerId', '=', ownerId)
    .orderBy('aiModel.createdAt')
    .execute()
  const bindings = await database
    .selectFrom('aiBinding')
    .select(['feature', 'modelId'])
    .where('ownerId', '=', ownerId)
    .execute()
  const own = connections.map(({ enabled, baseURL, ...connection }) => ({
    ...connection,
    ...(baseURL !== null && { baseURL }),
    enabled: enabled === 1,
    models: models
      .filter(({ connectionId }) => connectionId === connection.id)
      .map(({ id, modelKey, name, capabilitiesJson, enabled: isEnabled }) => ({
        id,
        modelKey,
        name,
        capabilities: JSON.parse(capabilitiesJson),
        enabled: isEnabled === 1,
      })),
  }))
  return { connections: hasDemoModel ? [...own, demoConnection] : own, bindings }
}

interface NewConnection {
  name?: string
  provider: string
  key: string
  baseURL?: string
}

/** The id of the last connection, if that is this one: after a lost answer, people connect it again. */
export async function findRepeated(
  database: Database,
  ownerId: string,
  { name, provider, key, baseURL }: NewConnection,
): Promise<string | undefined> {
  const last = await database
    .selectFrom('aiConnection')
    .select(['id', 'name', 'provider', 'baseURL', sql<string>`unseal(sealedKey)`.as('key')])
    .where('ownerId', '=', ownerId)
    .where('enabled', '=', 1)
    .orderBy('createdAt', 'desc')
    .executeTakeFirst()
  const again = {
    id: last?.id,
    name: withoutNumber(name ?? provider),
    provider,
    baseURL: baseURL || null,
    key,
  }
  return last && isDeepStrictEqual({ ...last, name: withoutNumber(last.name) }, again) ? last.id : undefined
}

/** Pages that know of the first account propose a name with a number for the next one. */
const withoutNumber = (name: string) => name.replace(/ \d+$/, '')

export async function insertConnection(
  database: Database,
  ownerId: string,
  { name, provider, key, baseURL }: NewConnection,
): Promise<string> {
  const id = randomUUID()
  await database
    .insertInto('aiConnection')
    .values({
      id,
      ownerId,
      name: name ?? provider,
      provider,
      baseURL: baseURL || null,
      sealedKey: sealed(key),
      enabled: true,
      createdAt: Date.now(),
    })
    .execute()
  return id
}

export async function updateConnection(
  database: Database,
  ownerId: string,
  { id, name, key, baseURL, enabled }: z.output<typeof aiKeyInputs.update>,
) {
  await ownConnection(database, ownerId, id)
  const values = {
    ...(name !== undefined && { name }),
    ...(key !== undefined && { sealedKey: sealed(key) }),
    ...(baseURL !== undefined && { baseURL: baseURL || null }),
    ...(enabled !== undefined && { enabled }),
  }
  if (Object.keys(values).length === 0) return
  await database.updateTable('aiConnection').set(values).where('id', '=', id).execute()
}

export async function deleteConnection(
  database: Database,
  ownerId: string,
  { id, provider }: z.output<typeof aiKeyInputs.delete>,
) {
  let rows = database.deleteFrom('aiConnection').where('ownerId', '=', ownerId)
  rows = id ? rows.where('id', '=', id) : rows.where('provider', '=', provider ?? '')
  await rows.execute()
  await forgetLostBindings(database, ownerId)
}

export async function upsertModel(
  database: Database,
  ownerId: string,
  input: z.output<typeof aiKeyInputs.upsertModel>,
): Promise<string> {
  const { connectionId, modelKey, name, enabled } = input
  await ownConnection(database, ownerId, connectionId)
  // Tools are all that a search of the web needs. People may switch it off for a model.
  const capabilities = { ...(input.capabilities.tools && { webSearch: true }), ...input.capabilities }
  const values = { modelKey, name, capabilitiesJson: JSON.stringify(capabilities) }
  if (input.id) {
    const { numUpdatedRows } = await database
      .updateTable('aiModel')
      .set({ ...values, ...(enabled !== undefined && { enabled }) })
      .where('id', '=', input.id)
      .where('connectionId', '=', connectionId)
      .executeTakeFirst()
    if (numUpdatedRows === 0n) throw noSuchModel()
    return input.id
  }
  const { id } = await database
    .insertInto('aiModel')
    .values({ ...values, id: randomUUID(), connectionId, enabled: enabled ?? true, createdAt: Date.now() })
    .onConflict((conflict) =>
      conflict.columns(['connectionId', 'modelKey']).doUpdateSet({ ...values, enabled: enabled ?? true }),
    )
    .returning('id')
    .executeTakeFirstOrThrow()
  return id
}

export async function setBinding(
  database: Database,
  ownerId: string,
  { feature, modelId }: z.output<typeof aiKeyInputs.setBinding>,
) {
  if (modelId !== null && !isDemo(modelId)) await ownModel(database, ownerId, modelId)
  await database
    .insertInto('aiBinding')
    .values({ ownerId, feature, modelId })
    .onConflict((conflict) => conflict.columns(['ownerId', 'feature']).doUpdateSet({ modelId }))
    .execute()
}

export function ownConnection(database: Database, ownerId: string, id: string) {
  return database
    .selectFrom('aiConnection')
    .select(['provider', 'baseURL', sql<string | null>`unseal(sealedKey)`.as('key')])
    .where('ownerId', '=', ownerId)
    .where('id', '=', id)
    .executeTakeFirstOrThrow(
      () => new TRPCError({ code: 'NOT_FOUND', message: 'This connection does not exist.' }),
    )
}

async function ownModel(database: Database, ownerId: string, id: string) {
  await database
    .selectFrom('aiModel')
    .innerJoin('aiConnection', 'aiConnection.id', 'aiModel.connectionId')
    .select('aiModel.id')
    .where('ownerId', '=', ownerId)
    .where('aiModel.id', '=', id)
    .executeTakeFirstOrThrow(noSuchModel)
}

const noSuchModel = () => new TRPCError({ code: 'NOT_FOUND', message: 'This model does not exist.' })

export async function deleteModel(database: Database, ownerId: string, id: string) {
  await database
    .deleteFrom('aiModel')
    .where('id', '=', id)
    .where('connectionId', 'in', (own) =>
      own.selectFrom('aiConnection').select('id').where('ownerId', '=', ownerId),
    )
    .execute()
  await forgetLostBindings(database, ownerId)
}

const demoIds = demoConnection.models.map(({ id }) => id)
const isDemo = (modelId: string) => demoIds.includes(modelId)

/** A feature whose model is gone counts as never chosen. */
async function forgetLostBindings(database: Database, ownerId: string) {
  await database
    .deleteFrom('aiBinding')
    .where('ownerId', '=', ownerId)
    .where('modelId', 'is not', null)
    .where('modelId', 'not in', (models) => models.selectFrom('aiModel').select('id'))
    .where('modelId', 'not in', demoIds)
    .execute()
}
