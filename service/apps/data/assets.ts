import { randomUUID } from 'node:crypto'
import { basename } from 'node:path'
import type { z } from 'zod'
import type { appDataInputs } from '../../../src/contracts/apps/appDataInputs.ts'
import type { Database } from '../../database/openDatabase.ts'
import type { RunningApp } from '../hostSessions.ts'
import { DataRefusal } from './DataRefusal.ts'
import { findEntity, isoOf } from './entities.ts'
import { readOutside } from './readOutside.ts'
import { mostBytesWithFiles, refuseOverflow } from './storageLimit.ts'

/** Bytes. */
export const largestAsset = 12_582_912

/** Stores a file of an App, which belongs to one of its records. */
export async function storeAsset(
  database: Database,
  app: RunningApp,
  { entityId, fileName, mediaType }: z.output<typeof appDataInputs.uploadAsset>,
  content: Uint8Array,
) {
  const { installationId } = app
  await findEntity(database, app, entityId)
  const [id, now] = [randomUUID(), Date.now()]
  const described = { entityId, name: fileName, mime: mediaType, size: content.length, createdAt: now }
  // Together, or files that arrive at the same time would all find room.
  await database.transaction().execute(async (transaction) => {
    await refuseOverflow(transaction, installationId, content.length, mostBytesWithFiles)
    await transaction
      .insertInto('appAsset')
      .values({ id, installationId, ...described, content })
      .execute()
  })
  return { asset: { id, entityId, fileName, mediaType, size: content.length, createdAt: isoOf(now) } }
}

export async function readAsset(database: Database, { installationId }: RunningApp, id: string) {
  const asset = await database
    .selectFrom('appAsset')
    .select(['name', 'mime', 'content'])
    .where('installationId', '=', installationId)
    .where('id', '=', id)
    .executeTakeFirst()
  if (!asset) throw new DataRefusal(404, 'ASSET_NOT_FOUND')
  return asset
}

/** The last part of an address, as people read it. */
function fileNameOf(address: string): string {
  const name = basename(new URL(address).pathname)
  try {
    return decodeURIComponent(name).slice(0, 255) || 'file'
  } catch {
    // Such as "100%.png".
    return name.slice(0, 255)
  }
}

/** Stores a file from the web. */
export async function importAsset(
  database: Database,
  app: RunningApp,
  { entityId, url, fileName }: z.output<typeof appDataInputs.importAsset>,
) {
  await findEntity(database, app, entityId)
  const { status, finalUrl, mediaType, content } = await readOutside(app, url, largestAsset)
  // Or the page that says so would be stored as the file.
  if (status >= 400) throw new DataRefusal(502, `HTTP_${status}`)
  return storeAsset(
    database,
    app,
    { entityId, fileName: fileName ?? fileNameOf(finalUrl), mediaType },
    content,
  )
}
