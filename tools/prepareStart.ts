// Builds the client and opens the data folder, so that the service can start.
import { openDatabase } from '../service/database/openDatabase.ts'
import { readSettings } from '../service/settings.ts'
import { buildClient } from './buildClient.ts'
import { listSamplesIn } from './listSamples.ts'

const { dataFolder } = readSettings(process.env)
try {
  await openDatabase(dataFolder).destroy()
} catch (error) {
  // Whoever starts an older version on the folder of a newer one needs the sentence alone.
  console.error(error instanceof Error ? error.message : error)
  process.exit(1)
}
await buildClient()
await listSamplesIn(dataFolder)
