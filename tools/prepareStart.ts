// Builds the client and opens the data folder, so that the service can start.
import { lockDataFolder } from '../service/lockDataFolder.ts'
import { readProgramSettings } from '../service/readProgramSettings.ts'
import { buildClient } from './buildClient.ts'
import { listSamplesIn } from './listSamples.ts'

const { dataFolder } = readProgramSettings()
try {
  lockDataFolder(dataFolder, 'npm start')
  // Before anything opens the database and changes its tables: after a failed build, people go back to the former version.
  await buildClient()
  await listSamplesIn(dataFolder)
} catch (error) {
  // Such as a folder that belongs to somebody else.
  console.error(error instanceof Error ? error.message : error)
  process.exit(1)
}
