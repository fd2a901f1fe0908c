import { chmodSync, mkdirSync } from 'node:fs'
import { join } from 'node:path'
import { DatabaseSync } from 'node:sqlite'
import { Kysely, SqliteDialect } from 'kysely'
import { getLoadablePath } from 'sqlite-vec'
import { readSecretKey, seal, unseal } from '../secretKey.ts'
import { fillDiskReserve, openWithReserve } from './diskReserve.ts'
import { migrate } from './migrations.ts'
import { nameDamage } from './nameDamage.ts'
import { addNoteFunctions } from './noteFunctions.ts'
import { repairFirstLayouts } from './repairFirstLayouts.ts'
import { sqliteDriver } from './sqliteDriver.ts'
import type { Tables } from './tables.ts'

export type Database = Kysely<Tables>

export function openDatabase(dataFolder: string): Database {
  mkdirSync(dataFolder, { recursive: true })
  closeToOthers(dataFolder)
  const database = new DatabaseSync(join(dataFolder, 'quenzo.sqlite'), { allowExtension: true })
  nameDamage(dataFolder, () => openWithReserve(dataFolder, () => prepare(database, dataFolder)))
  const driver = sqliteDriver(database, dataFolder)
  return new Kysely<Tables>({ dialect: new SqliteDialect({ database: driver }) })
}

function prepare(database: DatabaseSync, dataFolder: string) {
  database.exec('PRAGMA journal_mode = WAL; PRAGMA foreign_keys = ON; PRAGMA busy_timeout = 5000')
  // The log would stay as large as the largest change was. Bytes.
  database.exec('PRAGMA journal_size_limit = 8000000')
  // Deleted texts would stay readable in the file.
  database.exec('PRAGMA secure_delete = ON')
  // Compares vectors. Nothing else may load code into the database.
  database.loadExtension(getLoadablePath())
  database.enableLoadExtension(false)
  addNoteFunctions(database)
  const key = readSecretKey(dataFolder)
  database.function('seal', (text) => seal(key, String(text)))
  database.function('unseal', (sealed) => (sealed === null ? null : unseal(key, String(sealed))))
  repairFirstLayouts(database)
  migrate(database)
  fillDiskReserve(dataFolder)
}

/** Other accounts of this machine could read notes, and valid links to new passwords in the outbox. */
function closeToOthers(dataFolder: string) {
  try {
    chmodSync(dataFolder, 0o700)
  } catch {
    // Mounted folders may have fixed modes.
  }
}
