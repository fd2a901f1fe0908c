// Builds the client and opens the data folder, so that the service can start.
import { openDatabase } from '../service/database/openDatabase.ts'
import { readSettings } from '../service/settings.ts'
import { buildClient } from './buildClient.ts'
import { listSamplesIn } from './listSamples.ts'

async function openDataFolder(): Promise<string> {
  try {
    const { dataFolder } = readSettings(process.env)
    await openDatabase(dataFolder).destroy()
    return dataFolder
  } catch (error) {
    // Such as a folder from a newer version: whoever starts the service needs the sentence alone.
    console.error(error instanceof Error ? error.message : error)
    process.exit(1)
  }
}

const dataFolder = await openDataFolder()
await buildClient()
await listSamplesIn(dataFolder)
