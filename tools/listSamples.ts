import { readFileSync } from 'node:fs'
import { join } from 'node:path'
import { sampleNames } from '../samples/build/sampleNames.ts'
import { listRelease } from '../service/apps/marketplace/listRelease.ts'
import { reviewRelease } from '../service/apps/marketplace/reviewRelease.ts'
import { type Database, openDatabase } from '../service/database/openDatabase.ts'

const samples = join(import.meta.dirname, '..', 'samples')

/** Puts each version of our own Apps into the marketplace once. One that was withdrawn stays so. */
export async function listSamples(database: Database) {
  for (const name of sampleNames) {
    const { appId, version } = JSON.parse(readFileSync(join(samples, name, 'manifest.json'), 'utf8'))
    const known = await database
      .selectFrom('appRelease')
      .innerJoin('appListing', 'appListing.appId', 'appRelease.appId')
      .select('appRelease.id')
      .where('appRelease.appId', '=', appId)
      .where((is) => is.or([is('version', '=', version), is('appListing.releaseId', 'is', null)]))
      .executeTakeFirst()
    if (known) continue
    // The bundler takes a second to load, and is needed for new versions alone.
    const { buildSample } = await import('../samples/build/buildSample.ts')
    await listRelease(database, await reviewRelease(database, await buildSample(name), { isOurs: true }))
  }
}

/** The same for the service that is about to start. It runs without them too. */
export async function listSamplesIn(dataFolder: string) {
  const database = openDatabase(dataFolder)
  await listSamples(database).catch(console.error)
  await database.destroy()
}
