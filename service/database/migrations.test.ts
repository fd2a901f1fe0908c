import { mkdtempSync, rmSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { DatabaseSync } from 'node:sqlite'
import { afterEach, beforeEach, expect, test } from 'vitest'
import { migrate } from './migrations.ts'

const first = 'CREATE TABLE page (text TEXT)'
const second = "ALTER TABLE page ADD COLUMN colour TEXT DEFAULT 'white'"

let folder = ''

/** Opens the file as a start of the service with these steps would, and answers what it then holds. */
function start(steps: string[], more = '') {
  const database = new DatabaseSync(join(folder, 'older.sqlite'))
  try {
    migrate(database, steps)
    database.exec(more)
    return database.prepare('SELECT * FROM page').all()
  } finally {
    database.close()
  }
}

beforeEach(() => {
  folder = mkdtempSync(join(tmpdir(), 'quenzo-migrations-'))
  start([first], "INSERT INTO page VALUES ('written long ago')")
})

afterEach(() => rmSync(folder, { recursive: true }))

test('an older file takes the steps that it lacks, once, and keeps what people wrote', () => {
  start([first, second])
  expect(start([first, second])).toEqual([{ text: 'written long ago', colour: 'white' }])
})

test('a step that fails changes nothing', () => {
  expect(() => start([first, `${second}; DROP TABLE none`])).toThrow('no such table')
  expect(start([first])).toEqual([{ text: 'written long ago' }])
})

test('a file from a newer version is left alone', () => {
  start([first, second])
  expect(() => start([first])).toThrow('newer version')
})
