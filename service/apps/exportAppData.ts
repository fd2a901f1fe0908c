import { setImmediate } from 'node:timers/promises'
import { sql } from 'kysely'
import type { Database } from '../database/openDatabase.ts'
import { isoOf } from './data/entities.ts'

/** Bytes of the rows that are read at once. Each counts a little more, or millions of short ones would fit. */
const longestPart = 1_000_000
const overhead = 200

interface Row {
  place: number
  size: number
}

function inParts(rows: readonly Row[]): number[][] {
  const parts: number[][] = []
  let room = 0
  for (const { place, size } of rows) {
    room -= size + overhead
    const part = parts.at(-1)
    if (part && room >= 0) part.push(place)
    else {
      parts.push([place])
      room = longestPart - size
    }
  }
  return parts
}

const timeOf = (time: number | null) => (time === null ? null : isoOf(time))

/** All that an App keeps for its user, readable without the App: a JSON text, part by part. */
export async function* exportAppData(database: Database, installationId: string): AsyncGenerator<string> {
  /** The rows of a table that `read` returns for the places of each part. */
  async function* listOf(
    name: string,
    { table, text }: { table: string; text: string },
    read: (isPart: ReturnType<typeof sql<boolean>>) => Promise<object[]>,
  ) {
    const { rows } = await sql<Row>`
      SELECT rowid AS place, octet_length(${sql.ref(text)}) AS size FROM ${sql.table(table)}
      WHERE installationId = ${installationId} ORDER BY rowid
    `.execute(database)
    yield `,\n"${name}": [`
    for (const [index, places] of inParts(rows).entries()) {
      const isPart = sql<boolean>`rowid IN (SELECT value FROM json_each(${JSON.stringify(places)}))`
      const items = await read(isPart)
      yield (index > 0 ? ',\n' : '\n') + items.map((item) => JSON.stringify(item)).join(',\n')
      // Others are answered between the parts.
      await setImmediate()
    }
    yield ']'
  }

  const { appId, version } = await database
    .selectFrom('appInstallation')
    .innerJoin('appRelease', 'appRelease.id', 'releaseId')
    .select(['appRelease.appId', 'version'])
    .where('appInstallation.id', '=', installationId)
    .executeTakeFirstOrThrow()
  yield `{\n"appId": ${JSON.stringify(appId)},\n"version": ${JSON.stringify(version)},\n"exportedAt": "${isoOf(Date.now())}"`

  yield* listOf('records', { table: 'appEntity', text: 'dataJson' }, async (isPart) => {
    const records = await database.selectFrom('appEntity').selectAll().where(isPart).execute()
    return records.map(({ id, typeKey, dataJson, trashedAt, createdAt, updatedAt }) => ({
      id,
      typeKey,
      data: JSON.parse(dataJson),
      trashedAt: timeOf(trashedAt),
      createdAt: isoOf(createdAt),
      updatedAt: isoOf(updatedAt),
    }))
  })
  yield* listOf('settings', { table: 'appState', text: 'valueJson' }, async (isPart) => {
    const settings = await database.selectFrom('appState').selectAll().where(isPart).execute()
    return settings.map(({ namespace, key, valueJson }) => ({ namespace, key, value: JSON.parse(valueJson) }))
  })
  yield* listOf('files', { table: 'appAsset', text: 'content' }, async (isPart) => {
    const files = await database.selectFrom('appAsset').selectAll().where(isPart).execute()
    return files.map(({ id, entityId, name, mime, createdAt, content }) => ({
      id,
      recordId: entityId,
      name,
      mediaType: mime,
      createdAt: isoOf(createdAt),
      contentBase64: Buffer.from(content).toString('base64'),
    }))
  })
  yield* listOf('secrets', { table: 'appSecret', text: 'sealedPayload' }, async (isPart) => {
    const secrets = await database
      .selectFrom('appSecret')
      .select(['id', 'trashedAt', 'createdAt', 'updatedAt'])
      .select(sql<string | null>`unseal(sealedPayload)`.as('payloadJson'))
      .where(isPart)
      .execute()
    return secrets.map(({ id, payloadJson, trashedAt, createdAt, updatedAt }) => ({
      id,
      // The key that could open it is gone.
      ...(payloadJson === null ? { isUnreadable: true } : JSON.parse(payloadJson)),
      trashedAt: timeOf(trashedAt),
      createdAt: isoOf(createdAt),
      updatedAt: isoOf(updatedAt),
    }))
  })
  yield '\n}\n'
}
