import { existsSync } from 'node:fs'
import { join } from 'node:path'
import { DatabaseSync, type SQLInputValue } from 'node:sqlite'
import { openWithReserve } from './diskReserve.ts'
import { nameDamage } from './nameDamage.ts'

/** Runs a query for a command-line tool. Read-only, because a service may be running. */
export function readDataFolder(dataFolder: string, query: string, ...values: SQLInputValue[]) {
  const file = join(dataFolder, 'quenzo.sqlite')
  if (!existsSync(file)) return []
  const database = new DatabaseSync(file, { readOnly: true })
  try {
    const read = () => database.prepare(query).all(...values)
    return nameDamage(dataFolder, () => openWithReserve(dataFolder, read))
  } finally {
    database.close()
  }
}
