import { existsSync } from 'node:fs'
import { join } from 'node:path'
import { DatabaseSync, type SQLInputValue } from 'node:sqlite'
import { nameDamage } from './nameDamage.ts'

/** Runs a query for a command-line tool. Read-only, because a service may be running. */
export function readDataFolder(dataFolder: string, query: string, ...values: SQLInputValue[]) {
  const file = join(dataFolder, 'quenzo.sqlite')
  if (!existsSync(file)) return []
  const database = new DatabaseSync(file, { readOnly: true })
  try {
    return nameDamage(dataFolder, () => database.prepare(query).all(...values))
  } finally {
    database.close()
  }
}
