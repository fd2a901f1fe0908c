import { sql } from 'kysely'
import type { Database } from '../database/openDatabase.ts'
import { isoOf } from './data/entities.ts'

/** All that an App keeps for its user, readable without the App. */
export async function exportAppData(database: Database, installationId: string) {
  const { appId, version } = await database
    .selectFrom('appInstallation')
    .innerJoin('appRelease', 'appRelease.id', 'releaseId')
    .select(['appRelease.appId', 'version'])
    .where('appInstallation.id', '=', installationId)
    .executeTakeFirstOrThrow()
  const [records, settings, files, secrets] = await Promise.all([
    database
      .selectFrom('appEntity')
      .selectAll()
      .where('installationId', '=', installationId)
      .orderBy('createdAt')
      .execute(),
    database.selectFrom('appState').selectAll().where('installationId', '=', installationId).execute(),
    database
      .selectFrom('appAsset')
      .selectAll()
      .where('installationId', '=', installationId)
      .orderBy('createdAt')
      .execute(),
    database
      .selectFrom('appSecret')
      .select(['id', 'trashedAt', 'createdAt', 'updatedAt'])
      .select(sql<string | null>`unseal(sealedPayload)`.as('payloadJson'))
      .where('installationId', '=', installationId)
      .orderBy('createdAt')
      .execute(),
  ])
  const timeOf = (time: number | null) => (time === null ? null : isoOf(time))
  return {
    appId,
    version,
    exportedAt: isoOf(Date.now()),
    records: records.map(({ id, typeKey, dataJson, trashedAt, createdAt, updatedAt }) => ({
      id,
      typeKey,
      data: JSON.parse(dataJson),
      trashedAt: timeOf(trashedAt),
      createdAt: isoOf(createdAt),
      updatedAt: isoOf(updatedAt),
    })),
    settings: settings.map(({ namespace, key, valueJson }) => ({
      namespace,
      key,
      value: JSON.parse(valueJson),
    })),
    files: files.map(({ id, entityId, name, mime, createdAt, content }) => ({
      id,
      recordId: entityId,
      name,
      mediaType: mime,
      createdAt: isoOf(createdAt),
      contentBase64: Buffer.from(content).toString('base64'),
    })),
    secrets: secrets.map(({ id, payloadJson, trashedAt, createdAt, updatedAt }) => ({
      id,
      // The key that could open it is gone.
      ...(payloadJson === null ? { isUnreadable: true } : JSON.parse(payloadJson)),
      trashedAt: timeOf(trashedAt),
      createdAt: isoOf(createdAt),
      updatedAt: isoOf(updatedAt),
    })),
  }
}
