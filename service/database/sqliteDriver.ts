import type { DatabaseSync, SQLInputValue } from 'node:sqlite'
import type { SqliteDatabase } from 'kysely'
import { guardDisk } from './diskReserve.ts'

/** node:sqlite accepts neither booleans nor dates; both are stored as integers. */
function toSqlite(value: unknown): SQLInputValue {
  if (typeof value === 'boolean') return value ? 1 : 0
  if (value instanceof Date) return value.getTime()
  return value as SQLInputValue
}

/**
 * A deferred transaction fails with "database is locked" if another process writes between its first read and its first
 * write. When the disk is full, SQLite rolls back by itself, and a second rollback would hide the original error.
 */
function toStatement(database: DatabaseSync, sql: string): string {
  if (sql === 'begin') return 'BEGIN IMMEDIATE'
  return sql === 'rollback' && !database.isTransaction ? 'SELECT 1' : sql
}

/** Adapts node:sqlite to Kysely's interface. */
export function sqliteDriver(database: DatabaseSync, dataFolder: string): SqliteDatabase {
  const attempt = guardDisk(database, dataFolder)
  return {
    close: () => database.close(),
    prepare(sql) {
      const statement = database.prepare(toStatement(database, sql))
      return {
        reader: statement.columns().length > 0,
        all: (parameters) => attempt(sql, () => statement.all(...parameters.map(toSqlite))),
        run: (parameters) => attempt(sql, () => statement.run(...parameters.map(toSqlite))),
        iterate: (parameters) => statement.iterate(...parameters.map(toSqlite)),
      }
    },
  }
}
