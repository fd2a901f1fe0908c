import { existsSync, mkdirSync, readFileSync, renameSync, writeFileSync } from 'node:fs'
import { join } from 'node:path'

/** Bytes. */
const shortest = 32

/** Returns a key of this data folder, `created` at its first start. */
export function readKey(dataFolder: string, name: string, created: string | Buffer): Buffer {
  const file = join(dataFolder, name)
  if (!existsSync(file)) {
    mkdirSync(dataFolder, { recursive: true })
    // A power cut while it is written would leave an empty key.
    writeFileSync(`${file}.new`, created, { mode: 0o600, flush: true })
    renameSync(`${file}.new`, file)
  }
  const key = readFileSync(file)
  if (key.length >= shortest) return key
  throw new Error(`${file} is damaged. Restore it from a backup, or delete it if the folder is new.`)
}
