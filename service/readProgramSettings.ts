import { assertKnownVersion } from './database/migrations.ts'
import { readDataFolder } from './database/readDataFolder.ts'
import { readSettings, type Settings } from './settings.ts'

/**
 * Reads the settings of a program that works on the data folder. It ends if they are wrong or the folder is from a newer
 * version: the terminal needs the sentence alone, not a stack trace.
 */
export function readProgramSettings(): Settings {
  try {
    const settings = readSettings(process.env)
    const [row] = readDataFolder(settings.dataFolder, 'PRAGMA user_version')
    assertKnownVersion(Number(row?.user_version ?? 0))
    return settings
  } catch (error) {
    console.error(error instanceof Error ? error.message : error)
    process.exit(1)
  }
}
