import { existsSync } from 'node:fs'
import { join } from 'node:path'
import { DatabaseSync, type SQLInputValue } from 'node:sqlite'

/** The rows of a query, for command-line tools: a service may be running on the data folder meanwhile. */
export function readDataFolder(dataFolder: string, query: string, ...values: SQLInputValue[]) {
  const file = join(dataFolder, 'quenzo.sqlite')
  if (!existsSync(file)) return []
  const database = new DatabaseSync(file, { readOnly: true })
  try {
    return database.prepare(query).all(...values)
  } finally {
    database.close()
  }
}
