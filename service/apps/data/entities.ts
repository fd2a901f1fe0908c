import { randomUUID } from 'node:crypto'
import type { z } from 'zod'
import type { appDataInputs } from '../../../src/contracts/apps/appDataInputs.ts'
import type { Database } from '../../database/openDatabase.ts'
import type { Tables } from '../../database/tables.ts'
import type { RunningApp } from '../hostSessions.ts'
import { withinBudget } from './checkBudget.ts'
import { fitsSchema } from './checkData.ts'
import { DataRefusal, versionConflict } from './DataRefusal.ts'
import { refuseOverflow, sizeOf } from './storageLimit.ts'

export const isoOf = (time: number) => new Date(time).toISOString()

export const toEntity = (row: Omit<Tables['appEntity'], 'installationId' | 'size'>) => ({
  id: row.id,
  typeKey: row.typeKey,
  data: JSON.parse(row.dataJson),
  version: row.version,
  trashedAt: row.trashedAt === null ? null : isoOf(row.trashedAt),
  createdAt: isoOf(row.createdAt),
  updatedAt: isoOf(row.updatedAt),
  ...(row.idempotencyKey !== null && { idempotencyKey: row.idempotencyKey }),
})

const entityNotFound = () => new DataRefusal(404, 'ENTITY_NOT_FOUND')

function checkedJson(app: RunningApp, typeKey: string, data: unknown): string {
  const type = app.manifest.dataTypes.find((other) => other.typeKey === typeKey)
  if (!type) throw new DataRefusal(400, 'UNKNOWN_TYPE')
  if (!withinBudget(app, () => fitsSchema(data, type.schema))) throw new DataRefusal(400, 'INVALID_DATA')
  return JSON.stringify(data)
}

export async function createEntity(
  database: Database,
  app: RunningApp,
  { typeKey, data, idempotencyKey }: z.output<typeof appDataInputs.createEntity>,
) {
  const { installationId } = app
  const known = database
    .selectFrom('appEntity')
    .selectAll()
    .where('installationId', '=', installationId)
    .where('idempotencyKey', '=', idempotencyKey ?? '')
  const earlier = await known.executeTakeFirst()
  if (earlier) return toEntity(earlier)

  const dataJson = checkedJson(app, typeKey, data)
  const size = sizeOf(dataJson)
  await refuseOverflow(database, installationId, size)
  const now = Date.now()
  const times = { createdAt: now, updatedAt: now, trashedAt: null }
  const row = await database
    .insertInto('appEntity')
    .values({
      id: randomUUID(),
      installationId,
      typeKey,
      version: 1,
      ...times,
      idempotencyKey,
      size,
      dataJson,
    })
    .onConflict((conflict) => conflict.doNothing())
    .returningAll()
    .executeTakeFirst()
  // Another request has created it in the meantime.
  return toEntity(row ?? (await known.executeTakeFirstOrThrow()))
}

/** Returns the App's record, or refuses. */
export async function findEntity(database: Database, { installationId }: RunningApp, id: string) {
  const entity = await database
    .selectFrom('appEntity')
    .selectAll()
    .where('installationId', '=', installationId)
    .where('id', '=', id)
    .executeTakeFirst()
  if (!entity) throw entityNotFound()
  return entity
}

type Changes = Partial<Pick<Tables['appEntity'], 'dataJson' | 'size' | 'trashedAt'>>

async function changeEntity(
  database: Database,
  { installationId }: RunningApp,
  { id, version }: { id: string; version: number },
  changes: Changes,
) {
  const row = await database
    .updateTable('appEntity')
    .set({ ...changes, version: version + 1, updatedAt: Date.now() })
    .where('installationId', '=', installationId)
    .where('id', '=', id)
    .where('version', '=', version)
    .returningAll()
    .executeTakeFirst()
  if (!row) throw versionConflict()
  return toEntity(row)
}

export async function updateEntity(
  database: Database,
  app: RunningApp,
  id: string,
  { data, baseVersion }: z.output<typeof appDataInputs.updateEntity>,
) {
  const { typeKey, size: before } = await findEntity(database, app, id)
  const dataJson = checkedJson(app, typeKey, data)
  const size = sizeOf(dataJson)
  await refuseOverflow(database, app.installationId, size - before)
  return changeEntity(database, app, { id, version: baseVersion }, { dataJson, size })
}

export async function setEntityTrashed(
  database: Database,
  app: RunningApp,
  id: string,
  { baseVersion, isTrashed }: { baseVersion: number; isTrashed: boolean },
) {
  await findEntity(database, app, id)
  const trashedAt = isTrashed ? Date.now() : null
  return changeEntity(database, app, { id, version: baseVersion }, { trashedAt })
}
