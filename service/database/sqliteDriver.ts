import type { DatabaseSync, SQLInputValue } from 'node:sqlite'
import type { SqliteDatabase } from 'kysely'

/** node:sqlite takes neither booleans nor dates; the tables keep both as integers. */
function toSqlite(value: unknown): SQLInputValue {
  if (typeof value === 'boolean') return value ? 1 : 0
  if (value instanceof Date) return value.getTime()
  return value as SQLInputValue
}

/**
 * A transaction that takes the lock at its first write only is refused at once while another process writes: "database is
 * locked". After a full disk SQLite has rolled back by itself, and a second time would hide the reason.
 */
function toStatement(database: DatabaseSync, sql: string): string {
  if (sql === 'begin') return 'BEGIN IMMEDIATE'
  return sql === 'rollback' && !database.isTransaction ? 'SELECT 1' : sql
}

/** Node's own SQLite in the shape that the query builder expects. */
export function sqliteDriver(database: DatabaseSync): SqliteDatabase {
  return {
    close: () => database.close(),
    prepare(sql) {
      const statement = database.prepare(toStatement(database, sql))
      return {
        reader: statement.columns().length > 0,
        all: (parameters) => statement.all(...parameters.map(toSqlite)),
        run: (parameters) => statement.run(...parameters.map(toSqlite)),
        iterate: (parameters) => statement.iterate(...parameters.map(toSqlite)),
      }
    },
  }
}
