// Builds the client and opens the data folder, so that the service can start.
import { openDatabase } from '../service/database/openDatabase.ts'
import { lockDataFolder } from '../service/lockDataFolder.ts'
import { readProgramSettings } from '../service/readProgramSettings.ts'
import { buildClient } from './buildClient.ts'
import { listSamplesIn } from './listSamples.ts'

const { dataFolder } = readProgramSettings()
try {
  lockDataFolder(dataFolder, 'npm start')
  await openDatabase(dataFolder).destroy()
} catch (error) {
  // Such as a folder that belongs to somebody else.
  console.error(error instanceof Error ? error.message : error)
  process.exit(1)
}
await buildClient()
await listSamplesIn(dataFolder)
