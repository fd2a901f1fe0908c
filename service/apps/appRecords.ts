import { TRPCError } from '@trpc/server'
import { type RawBuilder, sql } from 'kysely'
import type { z } from 'zod'
import type { appInstallationInputs } from '../../src/contracts/apps/appContributionInputs.ts'
import type { AppEntityHit, AppRecordPage, AppTrashEntry } from '../../src/contracts/apps/appRecord.ts'
import type { AppManifest } from '../../src/contracts/apps/manifest/manifestFields.ts'
import type { searchInputs } from '../../src/contracts/notes/searchInputs.ts'
import type { Database } from '../database/openDatabase.ts'
import type { Tables } from '../database/tables.ts'
import { holdsWords, wordsOf } from '../notes/searchNotes.ts'
import { grantedOn } from './grants.ts'
import { notInstalled } from './installations.ts'
import { readCursor, writeCursor } from './pageCursor.ts'

interface InstalledApp extends Pick<Tables['appInstallation'], 'id' | 'appId' | 'state' | 'consentsJson'> {
  manifest: AppManifest
}

async function installedApps(database: Database, ownerId: string): Promise<Map<string, InstalledApp>> {
  const apps = await database
    .selectFrom('appInstallation')
    .innerJoin('appRelease', 'appRelease.id', 'releaseId')
    .select([
      'appInstallation.id',
      'appInstallation.appId',
      'appInstallation.state',
      'consentsJson',
      'manifestJson',
    ])
    .where('ownerId', '=', ownerId)
    .where('state', '!=', 'UNINSTALLED')
    .execute()
  return new Map(
    apps.map(({ manifestJson, ...app }) => [app.id, { ...app, manifest: JSON.parse(manifestJson) }]),
  )
}

/** The fields of a type that may be shown outside its App: the title first. */
const shownFields = ({ dataTypes }: AppManifest, typeKey: string): readonly string[] => {
  const type = dataTypes.find((other) => other.typeKey === typeKey)
  return type?.sensitivity === 'normal' ? type.search.lexical : []
}

/** Stands for the type of secrets, which no manifest describes. */
const secretType = ''

function textsOf({ manifest }: InstalledApp, { typeKey, dataJson }: { typeKey: string; dataJson: string }) {
  const data: Record<string, unknown> = JSON.parse(dataJson)
  const fields = typeKey === secretType ? ['title'] : shownFields(manifest, typeKey)
  const [title = '', ...texts] = fields.map((field) => String(data[field] ?? ''))
  return { title, text: texts.filter(Boolean).join('\n') }
}

interface Found
  extends Pick<
    Tables['appEntity'],
    'id' | 'installationId' | 'typeKey' | 'version' | 'updatedAt' | 'dataJson'
  > {
  /** What the list is sorted by. */
  time: number
}

interface Listed {
  /** A join of `entity` with whatever selects it. */
  from: RawBuilder<unknown>
  time: RawBuilder<number>
  cursor?: string
  limit: number
}

/** A page of records, the latest first. */
async function readPage(database: Database, { from, time, cursor, limit }: Listed) {
  const last = cursor === undefined ? undefined : readCursor(cursor)
  const behind = last ? sql`AND (${time}, entity.id) < (${last.time}, ${last.id})` : sql``
  const { rows } = await sql<Found>`
    SELECT entity.id, entity.installationId, entity.typeKey, version, updatedAt, dataJson, ${time} AS time
    FROM ${from} ${behind}
    ORDER BY ${time} DESC, entity.id DESC LIMIT ${limit + 1}
  `.execute(database)
  // One more than asked for, which tells whether there is a next page.
  const page = rows.slice(0, limit)
  const end = rows.length > limit ? page.at(-1) : undefined
  return {
    page,
    ...(end && { nextCursor: writeCursor(end) }),
  }
}

/** Finds records that contain all words in the fields that their App lets the search read. */
export async function searchAppRecords(
  database: Database,
  ownerId: string,
  { query, cursor, limit }: Pick<z.output<typeof searchInputs.unified>, 'query' | 'cursor' | 'limit'>,
): Promise<AppRecordPage<AppEntityHit>> {
  const words = wordsOf(query)
  const apps = await installedApps(database, ownerId)
  const types = [...apps.values()]
    .filter(
      ({ state, manifest, consentsJson }) =>
        state === 'ENABLED' &&
        grantedOn(manifest, JSON.parse(consentsJson), 'web').capabilities.has('search:index:lexical'),
    )
    .flatMap(({ id, manifest }) =>
      manifest.dataTypes.map(({ typeKey }) => ({
        id,
        typeKey,
        paths: shownFields(manifest, typeKey).map((field) => `$.${field}`),
      })),
    )
    .filter(({ paths }) => paths.length > 0)
  if (words === '[]' || types.length === 0) return { items: [] }

  const text = sql`(
    SELECT foldCase(group_concat(json_extract(dataJson, path.value), char(10))) FROM json_each(type.value, '$.paths') AS path
  )`
  const { page, ...rest } = await readPage(database, {
    from: sql`json_each(${JSON.stringify(types)}) AS type JOIN appEntity AS entity
      ON installationId = type.value ->> 'id' AND typeKey = type.value ->> 'typeKey'
      WHERE trashedAt IS NULL AND ${holdsWords(words, text)}`,
    time: sql`updatedAt`,
    cursor,
    limit,
  })
  const items = page.flatMap((record): AppEntityHit[] => {
    const app = apps.get(record.installationId)
    if (!app) return []
    const { title, text } = textsOf(app, record)
    const { id, installationId, updatedAt } = record
    return [
      {
        source: 'APP_ENTITY',
        documentId: id,
        sourceId: id,
        installationId,
        appId: app.appId,
        title,
        content: { text },
        updatedAt: new Date(updatedAt),
      },
    ]
  })
  return { items, ...rest }
}

/** The records and secrets that the user's Apps have moved to the recycle bin. */
export async function listTrashedRecords(
  database: Database,
  ownerId: string,
  { cursor, limit }: z.output<typeof appInstallationInputs.trash>,
): Promise<AppRecordPage<AppTrashEntry>> {
  const apps = await installedApps(database, ownerId)
  // Outside of the two halves, SQLite would read the records of all accounts.
  const isOwn = sql`installationId IN (SELECT value FROM json_each(${JSON.stringify([...apps.keys()])}))`
  const { page, ...rest } = await readPage(database, {
    from: sql`(
        SELECT id, installationId, typeKey, version, updatedAt, trashedAt, dataJson FROM appEntity WHERE ${isOwn}
        UNION ALL
        SELECT id, installationId, ${secretType}, version, updatedAt, trashedAt, ifnull(unseal(sealedPayload), '{}')
          FROM appSecret WHERE ${isOwn}
      ) AS entity WHERE trashedAt IS NOT NULL`,
    time: sql`trashedAt`,
    cursor,
    limit,
  })
  const items = page.flatMap((record): AppTrashEntry[] => {
    const app = apps.get(record.installationId)
    if (!app) return []
    const { id, installationId, version } = record
    const restorable = app.state === 'ENABLED'
    return [{ id, installationId, appId: app.appId, version, restorable, ...textsOf(app, record) }]
  })
  return { items, ...rest }
}

/** Gives a record or secret back to its App, unless it has changed since the user saw it. */
export async function restoreAppRecord(
  database: Database,
  ownerId: string,
  { installationId, entityId, baseVersion }: z.output<typeof appInstallationInputs.restoreEntity>,
) {
  const app = (await installedApps(database, ownerId)).get(installationId)
  if (!app) throw notInstalled()
  if (app.state !== 'ENABLED')
    throw new TRPCError({ code: 'FORBIDDEN', message: 'This App is switched off.' })
  for (const table of ['appEntity', 'appSecret'] as const) {
    const { numUpdatedRows } = await database
      .updateTable(table)
      .set({ trashedAt: null, version: baseVersion + 1, updatedAt: Date.now() })
      .where('installationId', '=', installationId)
      .where('id', '=', entityId)
      .where('version', '=', baseVersion)
      .where('trashedAt', 'is not', null)
      .executeTakeFirst()
    if (numUpdatedRows > 0n) return
  }
  throw new TRPCError({ code: 'CONFLICT', message: 'This record has changed in the meantime.' })
}
