import { mkdirSync } from 'node:fs'
import { join } from 'node:path'
import { DatabaseSync } from 'node:sqlite'
import { openWithReserve } from './database/diskReserve.ts'

/** Milliseconds. A service that was told to stop has ten seconds to end its work. */
const patience = 11_000

/** SQLite's code for a lock that another process has. */
const busy = 5

const isBusy = (error: unknown) => error instanceof Error && 'errcode' in error && error.errcode === busy

/**
 * Ends the program if a service is running on the folder: two would delete each other's files. `command` is what started the
 * program.
 */
export function lockDataFolder(dataFolder: string, command: string) {
  mkdirSync(dataFolder, { recursive: true })
  // The system frees it with the process, even after a crash.
  const lock = new DatabaseSync(join(dataFolder, 'lock'))
  try {
    openWithReserve(dataFolder, () => lock.exec('BEGIN EXCLUSIVE'))
  } catch (error) {
    if (!isBusy(error)) throw error
    console.log(`Another service uses the folder ${dataFolder}. Waiting for it to end.`)
    waitFor(lock, command)
  }
  // Garbage collection would close it earlier.
  process.once('exit', () => lock.close())
}

function waitFor(lock: DatabaseSync, command: string) {
  try {
    lock.exec(`PRAGMA busy_timeout = ${patience}; BEGIN EXCLUSIVE`)
  } catch (error) {
    if (!isBusy(error)) throw error
    console.error(`It goes on. Stop it, or choose another folder: PORT=4000 QUENZO_DATA=.other ${command}`)
    process.exit(1)
  }
}
