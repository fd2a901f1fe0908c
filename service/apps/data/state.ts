import { sql } from 'kysely'
import type { z } from 'zod'
import type { appDataInputs } from '../../../src/contracts/apps/appDataInputs.ts'
import type { Database } from '../../database/openDatabase.ts'
import type { RunningApp } from '../hostSessions.ts'
import { versionConflict } from './DataRefusal.ts'
import { isoOf } from './entities.ts'
import { refuseOverflow, sizeOf } from './storageLimit.ts'

interface Place {
  namespace: string
  key: string
}

const stateAt = (database: Database, { installationId }: RunningApp, { namespace, key }: Place) =>
  database
    .selectFrom('appState')
    .where('installationId', '=', installationId)
    .where('namespace', '=', namespace)
    .where('key', '=', key)

/** Returns null for a setting that was never stored or has expired. */
export async function readState(database: Database, app: RunningApp, place: Place) {
  const row = await stateAt(database, app, place)
    .selectAll()
    .where((eb) => eb.or([eb('expiresAt', 'is', null), eb('expiresAt', '>', Date.now())]))
    .executeTakeFirst()
  if (!row) return null
  const { version, updatedAt, expiresAt, valueJson } = row
  return {
    value: JSON.parse(valueJson),
    version,
    updatedAt: isoOf(updatedAt),
    expiresAt: expiresAt === null ? null : isoOf(expiresAt),
  }
}

/** Refuses to replace a value that the App has not seen. */
export async function putState(
  database: Database,
  app: RunningApp,
  place: Place,
  { value, baseVersion, ttlSeconds }: z.output<typeof appDataInputs.putState>,
) {
  const valueJson = JSON.stringify(value)
  const size = sizeOf(valueJson)
  const { installationId } = app
  await database
    .deleteFrom('appState')
    .where('installationId', '=', installationId)
    .where('expiresAt', '<=', Date.now())
    .execute()
  const before = await stateAt(database, app, place).select('size').executeTakeFirst()
  await refuseOverflow(database, installationId, size - (before?.size ?? 0))
  const now = Date.now()
  const stored = {
    valueJson,
    size,
    updatedAt: now,
    expiresAt: ttlSeconds === undefined ? null : now + ttlSeconds * 1000,
  }
  const row =
    baseVersion === undefined
      ? await database
          .insertInto('appState')
          .values({ installationId, ...place, version: 1, ...stored })
          .onConflict((conflict) => conflict.doNothing())
          .returning('version')
          .executeTakeFirst()
      : await database
          .updateTable('appState')
          .set({ ...stored, version: sql`version + 1` })
          .where('installationId', '=', installationId)
          .where('namespace', '=', place.namespace)
          .where('key', '=', place.key)
          .where('version', '=', baseVersion)
          .returning('version')
          .executeTakeFirst()
  if (!row) throw versionConflict()
  return readState(database, app, place)
}

export async function deleteState(
  database: Database,
  { installationId }: RunningApp,
  { namespace, key }: Place,
  baseVersion: number,
) {
  const { numDeletedRows } = await database
    .deleteFrom('appState')
    .where('installationId', '=', installationId)
    .where('namespace', '=', namespace)
    .where('key', '=', key)
    .where('version', '=', baseVersion)
    .executeTakeFirst()
  if (numDeletedRows === 0n) throw versionConflict()
  return {}
}
